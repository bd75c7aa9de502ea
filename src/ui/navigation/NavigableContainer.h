#pragma once

#include "engine/scene/Component.h"
#include "ui/navigation/NavModel.h"

namespace Tarn::Quill {

// A panel that a controller can step through.
class INavigableContainer {
public:
    virtual ~INavigableContainer() = default;

    virtual IUINode* Selection() = 0;
    virtual void SetSelection(IUINode* node) = 0;
    virtual bool Is2DNavigation() = 0;
    virtual bool TryNavigateX(int dx, bool bWrap) = 0;
    virtual bool TryNavigateY(int dy, bool bWrap) = 0;
    // The size of the mark around the selection, which is `size` by itself.
    virtual engine::Vector2 AdjustSelectionRect(engine::Vector2 size) { return size; }
};

// The base of stores, menus and grids. A derived type builds `model` in SyncData and raises the flag whenever its nodes
// change; the model is brought up to date before the next question is answered.
class CustomNavigableContainer : public engine::Component, public INavigableContainer {
public:
    IUINode* Selection() final;
    void SetSelection(IUINode* node) final;   // logs an error: only steps and the model move the selection
    bool Is2DNavigation() override;
    bool TryNavigateX(int dx, bool bWrap) final;
    bool TryNavigateY(int dy, bool bWrap) final;

protected:
    virtual void SyncData() {}
    virtual void OnSelectionChanged() {}   // called after each step that succeeded
    void RaiseDataDesyncFlag() { bDataChanged = true; }
    void Set2DNav(bool bSet2DNav) { model->Set2D(bSet2DNav); }

    NavCaret caret;
    std::unique_ptr<CustomNavModel> model;

private:
    CustomNavModel* SyncedModel();

    bool bDataChanged = true;
};

namespace NavigationUtil {

using CalcSortValue = std::function<float(IUINode*)>;

// The place of a node among its siblings, which is its order on the screen; `defaultValue` for one that is no
// component.
int SiblingIndexHelper(const IUINode* input, int defaultValue);
float CalcSiblingIndexSortWeighter(IUINode* input);   // -1 for one that is no component
// The node with the lowest value comes first; nodes of equal value may change places. Without a function for the value,
// the order stays.
NavNodes SortEntries(NavNodes unsorted, const CalcSortValue& sortValuer = CalcSiblingIndexSortWeighter);

template <class Nodes>
NavNodes WrapItems(const Nodes& items) {
    return NavNodes(items.begin(), items.end());
}

}   // namespace NavigationUtil

}   // namespace Tarn::Quill
