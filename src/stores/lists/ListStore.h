#pragma once

#include "stores/lists/BaseStore.h"

namespace game {

class StoreList;

// Shows a StoreList in the scroll view that it stands in. Only the entries in view have a row, so a list costs the same
// however long it is; whoever wants a certain row scrolls there first.
class ListStore : public InitableStore {
public:
    engine::Ref<StoreList> list;
    float rowHeight = 72, rowSpacing = 6;
    // A row was bound to an entry. Marks that belong to the entry are put on here.
    engine::Event<UIItem&> OnRowBound;

    // What a controller selects: an entry of the list, with or without a row.
    class Entry final : public engine::Mortal, public IUINode {
    public:
        Entry(ListStore& store, ItemInfo& item);
        UIItem* Show() const;   // scrolls to the entry, as ScrollTo does
        UIItem* Row() const;    // null while the entry is out of view

        bool TryTriggerItem(int verb, bool byGamepad) override;
        int GetTriggerMask() const override;

    private:
        ListStore& store;
        engine::Ref<ItemInfo> item;
    };

    // Brings an entry into view, at the top or by the shortest way, and answers its row. Null for an entry that isn't
    // shown.
    enum class Align { Top, Nearest };
    UIItem* ScrollTo(const ItemInfo& item, Align align = Align::Top);
    // While the mouse is on the rows, or a finger has just tapped there, they stay in their order, so that no other row
    // slides under the next click. Only when none of them can be paid or started and the hand rests, the order may
    // change.
    bool HoldsStill() const;
    // Grows whenever other entries come into the list or the order changes, and when the store is hidden or shown.
    int64_t OrderVersion() const;

    void Refresh() override;
    int GetCount() override;
    PurchaseOrder GetStorePurchaseOrder() const override;
    Tarn::Quill::NavNodes GetNavFilteredItems() override;

    void OnEnable() override;
    void OnDisable() override { ++orderVersion; }
    void OnAfterFrame() override { PlaceRows(); }

protected:
    void OnSelectionChanged() override;

private:
    float Pitch() const { return rowHeight + rowSpacing; }
    std::pair<int, int> RangeInView(int count) const;
    // The entries in the order of their rows. While the list holds still, new ones go below.
    const std::vector<engine::Ref<ItemInfo>>& Order();
    void PlaceRows();
    UIItem& TakeRow(ItemInfo& item);

    std::vector<engine::Ref<UIItem>> spareRows;
    std::map<const ItemInfo*, Entry> entries;
    std::vector<engine::Ref<ItemInfo>> order;
    int64_t orderedVersion = -1, orderVersion = 0;
    bool isOrderKept = false, isOrderNew = false;
    std::pair<int, int> placedRange;
};

// Binds a store to its list, and adds the place where its rows stand.
void BuildListStore(ListStore& store, StoreList& list, engine::Template row, float rowHeight);

// Stands in the place of lists while all of them are empty, and says whether there will be more. `allOwned` is the term
// for a player who has everything.
void AddWordsForNothing(engine::SceneObject& place, std::vector<StoreList*> lists,
                        const char* allOwned = "store_all_had");

}   // namespace game
