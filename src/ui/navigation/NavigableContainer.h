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
    virtual engine::Vector2 AdjustSelectionRect(engine::Vector2 size) { return size; }   // of the mark around it
};

// The base of stores, menus and grids. A derived type builds `model` in SyncData and raises the flag whenever its nodes
// change; the model is brought up to date before the next question is answered.
class CustomNavigableContainer : public engine::Component, public INavigableContainer {
public:
    IUINode* Selection() final;
    void SetSelection(IUINode* node) final;   // reported: only steps and the model move the selection
    bool Is2DNavigation() override;
    bool TryNavigateX(int dx, bool bWrap) final;
    bool TryNavigateY(int dy, bool bWrap) final;

protected:
    virtual void SyncData() {}
    virtual void OnSelectionChanged() {}   // after each step that succeeded
    void RaiseDataDesyncFlag() { bDataChanged = true; }

    NavCaret caret;
    std::unique_ptr<CustomNavModel> model;

private:
    CustomNavModel* SyncedModel();

    bool bDataChanged = true;
};

namespace NavigationUtil {

using CalcSortValue = std::function<float(IUINode*)>;

// The place of a node among its siblings, which is its order on the screen; -1 for one that is no component.
float CalcSiblingIndexSortWeighter(IUINode* input);
// Lowest first; as they are without a weighter.
NavNodes SortEntries(NavNodes unsorted, const CalcSortValue& sortValuer = CalcSiblingIndexSortWeighter);

}   // namespace NavigationUtil

// A container without a model: a flat list, in rows of one width.
class NavigationHelperMixin : public engine::Component, public INavigableContainer {
public:
    virtual NavNodes GetItems(bool bSorted) = 0;

    bool Is2DNavigation() override { return GetCellsPerRow() > 1; }
    bool TryNavigateX(int dx, bool bWrap) final;
    bool TryNavigateY(int dy, bool bWrap) final;

protected:
    virtual int GetCellsPerRow() const = 0;
    virtual bool AllowNavigation() const { return true; }

private:
    bool TryStep(int dx, int dy, bool bWrap);
};

// The same over a list of one type of node, which is read once.
template <class T>
class AdvancedNavigationHelperMixin : public NavigationHelperMixin {
public:
    IUINode* Selection() override { return NavSelectedItem(); }
    void SetSelection(IUINode* node) override {
        auto* item = dynamic_cast<T*>(node);
        if (node && !item) engine::LogError("bad class: {}, expected UIItem!", typeid(*node).name());
        SetNavSelectedItem(item);
    }

    NavNodes GetItems(bool bSorted) override {
        if (!itemsList) {
            itemsList = NavNodes();
            for (T* item : NavItemList()) {
                if (FilterAcceptNode(*item)) itemsList->emplace_back(item);
            }
        }
        if (bSorted && AllowSorting()) itemsList = NavigationUtil::SortEntries(*itemsList, SortWeighterFunc());
        return *itemsList;
    }

protected:
    virtual std::vector<T*> NavItemList() const = 0;
    virtual T* NavSelectedItem() const = 0;
    virtual void SetNavSelectedItem(T* item) = 0;
    virtual bool FilterAcceptNode(const T&) const { return true; }
    virtual bool AllowSorting() const { return true; }
    virtual NavigationUtil::CalcSortValue SortWeighterFunc() const {
        return NavigationUtil::CalcSiblingIndexSortWeighter;
    }
    int GetCellsPerRow() const override { return 1; }

private:
    std::optional<NavNodes> itemsList;
};

}   // namespace Tarn::Quill
