#pragma once

#include "engine/scene/Component.h"
#include "ui/navigation/NavModel.h"
#include "ui/navigation/NavigableContainer.h"

namespace Tarn::Quill {

// A container that has its nodes in one list, shown in rows of equal width.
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

// A container for a list of nodes of one type, which is read once.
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

// Hides its object while the pictures of buttons are hidden. Once hidden, it waits for somebody else to show it again.
class HideIfGamepadUIDisabled final : public engine::Component {
public:
    void OnAfterFrame() override;
};

using DeactivateIfKeyboardOrMouse = HideIfGamepadUIDisabled;   // the pictures are hidden while either is in use

}   // namespace Tarn::Quill
