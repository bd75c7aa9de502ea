#pragma once

#include "core/TimedBoxedForLoop.h"
#include "engine/scene/Template.h"
#include "stores/rows/UIItem.h"
#include "ui/hud/AbstractDashboard.h"

namespace game {

// The base of every store: rows that are bound to items, kept up to date a few at a time, counted for a badge and
// offered to a controller. A store with a handful of rows makes them with AddRow; for a long list see ListStore.
class BaseStore : public DashboardPanel {
public:
    engine::Ref<engine::SceneObject> upgradeContainer;   // the object below which the rows stand
    engine::Template upgradeTemplate;                    // makes a row, which is a UIItem
    std::vector<engine::Ref<UIItem>> allItems;
    engine::Ref<UIItem> focusItem;   // the row that a controller has stepped to
    TimedBoxedForLoop updateCanAffordLoop{0.5};

    UIItem& AddRow(ItemInfo& item);
    virtual UIItem* GetItem(std::string_view type) const;   // null if the item has no row now
    int GetActiveItems() const;

    void Refresh() override;
    void UpdateCanAffordUI();   // refreshes the rows, and nothing else
    int GetCount() override;
    virtual PurchaseOrder GetStorePurchaseOrder() const;

    // A pass over the rows, within the store's budget; the next one goes on where it stopped.
    void UpdateCanAfford() override;

    // What a controller steps through, from the top.
    virtual Tarn::Quill::NavNodes GetNavFilteredItems();

    // --- For tests and tools

    void SetStoreTimeSliceBudget(float setMS) { updateCanAffordLoop.SetMaxMS(setMS); }
    // Lets frames finish the pass that a fixed step began.
    void SetAllowFixedUpdateTimeslicesOnUpdate(bool setAllowed) { continueCanAffordTimeslicesInUpdate = setAllowed; }
    void TryUpdateCanAfford_FromUpdate();

protected:
    void SyncData() override;
    void OnSelectionChanged() override;

    std::shared_ptr<Tarn::Quill::INavGroup> navModelGroup;

private:
    void RunSlice(int stopIndex);

    bool continueCanAffordTimeslicesInUpdate = false;
    std::optional<int> passEnd;   // the index at which the running pass ends; none between two passes
    int passWork = 0;             // rows visited by the running pass
};

// A store that listens to events also while it is hidden. A dashboard calls Init and Cleanup of its panels.
class InitableStore : public BaseStore, public Quill::Util::IInit {
public:
    void Init() override {}
    void Cleanup() override { initTracker.CleanupAll(); }   // derived types that override Cleanup call this one
    void InitObject(Quill::Util::IInit* which) { initTracker.InitObject(which); }

protected:
    Quill::Util::InitializationTracker initTracker;
};

}   // namespace game
