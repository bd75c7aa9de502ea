#pragma once

#include "stores/lists/ListStore.h"

namespace game {

// A tab of the dashboard in which the dinosaurs, the Beyond or an event sell: one list or several below each other,
// each with its kind of rows. The templates are "ui/dashboard/Dinosaurs", "…/EventResearch" and "…/EventGenerators".
class SideStore final : public InitableStore {
public:
    struct List {
        StoreList& items;
        const char* row;   // the name of a template
        float rowHeight;
        bool isCountedElsewhere = false;   // another list has the same items, so the store's count leaves this one out
    };
    static SideStore& Make(engine::SceneObject& parent, const char* title, std::initializer_list<List> lists,
                           bool hasPurchaseOrder = true);

    void AddList(engine::SceneObject& column, const List& list);   // for a store that arranges its lists itself
    UIItem* ScrollTo(const ItemInfo& item);                        // null for an item that no list shows
    void SetStoreTimeSliceBudget(float setMS) {
        for (const auto& store : stores) store->SetStoreTimeSliceBudget(setMS);
    }

    UIItem* GetItem(std::string_view type) const override;
    void Refresh() override;
    void UpdateCanAfford() override;
    int GetCount() override;
    Tarn::Quill::NavNodes GetNavFilteredItems() override;

private:
    void OnSelectionChanged() override;

    std::vector<engine::Ref<ListStore>> stores, counted;
    int64_t navigatedVersion = -1;
};

}   // namespace game
