/*
 * Stacks one or more lists of goods in a single tab and lets the rest of the game treat them as
 * one store. Make creates the tab and hands each list to AddList, which fills the two shared
 * collections: one for showing, looking up and navigating, and one for counting. The order in
 * which lists are added decides which list answers first and how navigation runs. At the end, four
 * templates combine lists, row templates and row heights into finished stores.
 */
#include "simulations/rows/SideStore.h"

#include "engine/scene/Template.h"
#include "simulations/rows/UIProgbarItem.h"
#include "simulations/rules/SideLists.h"
#include "stores/lists/StoreButtons.h"
#include "stores/rows/StoreRow.h"
#include "ui/kit/Look.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

SideStore& SideStore::Make(SceneObject& parent, const char* title, std::initializer_list<List> lists,
                           bool hasPurchaseOrder) {
    SceneObject& panel = AddRect(parent, "store").object();
    return panel.Add<SideStore>([&](SideStore& made) {
        SectionTabs& sections = AddSectionTabs(panel);
        // All lists go into this one section, so a store with several lists still has a single
        // tab.
        SceneObject& column = sections.AddSection("goods", title);
        for (const List& list : lists) made.AddList(column, list);
        if (hasPurchaseOrder) BtnPurchaseOrder::Add(sections.Strip().object());
    });
}

void SideStore::AddList(SceneObject& column, const List& list) {
    stores.push_back(Look::AddColumn(column, "list").Add<ListStore>([&](ListStore& store) {
        BuildListStore(store, list.items, Template::Find(list.row), list.rowHeight);
    }));
    // Both collections refer to the same list object, so a list left out here is still refreshed,
    // searched and navigated.
    if (!list.isCountedElsewhere) counted.push_back(stores.back());
}

// The first list with a row for the type wins, in the order of adding. The result is null if none
// has one.
UIItem* SideStore::GetItem(std::string_view type) const {
    for (const auto& store : stores)
        if (UIItem* row = store->GetItem(type)) return row;
    return nullptr;
}

void SideStore::Refresh() {
    if (!IsActive()) return;   // a hidden store has no rows, and the lists follow purchases by themselves
    for (const auto& store : stores) store->Refresh();
}

void SideStore::UpdateCanAfford() {
    // The sum stands for the order of all lists. Versions 3 and 4 give 7; when one list moves on,
    // the sum is 8 and navigation is told once. This needs versions that only grow, since a rise
    // and an equal fall would cancel out. The start value of -1 makes a first sum of 0 count as a
    // change too.
    int64_t version = 0;
    for (const auto& store : stores) {
        store->UpdateCanAfford();
        version += store->OrderVersion();
    }
    if (std::exchange(navigatedVersion, version) != version) RaiseDataDesyncFlag();
}

int SideStore::GetCount() {
    int count = 0;
    for (const auto& store : counted) count += store->GetCount();
    return count;
}

UIItem* SideStore::ScrollTo(const ItemInfo& item) {
    for (const auto& store : stores) {
        // Items are matched by address, not by type. An inactive store skips each list and so
        // gives null.
        if (!IsActive() || std::ranges::count(store->list->Shown(), &item, &Ref<ItemInfo>::Get) == 0) continue;
        // The section comes to the front before its list scrolls to the row.
        object().GetInChildren<SectionTabs>()->SnapToSectionWith(store->object());
        return store->ScrollTo(item);
    }
    return nullptr;
}

Tarn::Quill::NavNodes SideStore::GetNavFilteredItems() {
    Tarn::Quill::NavNodes nodes;
    for (const auto& store : stores)
        if (store->IsActive()) std::ranges::copy(store->GetNavFilteredItems(), std::back_inserter(nodes));
    return nodes;
}

void SideStore::OnSelectionChanged() {
    // A selection that is no entry of a list clears the focus.
    auto* entry = dynamic_cast<ListStore::Entry*>(Selection());
    focusItem = entry ? entry->Show() : nullptr;
}

namespace {

using Form = UIZorivezivItem::Form;

SceneObject& LteStore(SceneObject& parent) {
    SideStore& store = SideStore::Make(parent, "dashboard_dinosaurs",
                                       {{SideList::Bars(), "ui/UIStoreProgbarItem", UIProgbarItem::HEIGHT}});
    // The budget reaches just the lists that exist already, so it is set after Make.
    store.SetStoreTimeSliceBudget(16);
    return store.object();
}

// Some research of events has three effects and a story.
SceneObject& EventResearchStore(SceneObject& parent) {
    constexpr float HEIGHT = UIZorivezivItem::HeightOf(Form::Once) + 15;
    SceneObject& store =
        SideStore::Make(parent, "w_research", {{SideList::Research(), "ui/store/Row", HEIGHT}}, false).object();
    AddWordsForNothing(store, {&SideList::Research()}, "lte_research_done");
    return store;
}

SceneObject& EventGeneratorStore(SceneObject& parent) {
    return SideStore::Make(
               parent, "dashboard_generators",
               {{SideList::Generators(), "ui/store/GeneratorRow", UIZorivezivItem::HeightOf(Form::Generator)},
                {SideList::Bars(), "ui/UIStoreProgbarEventItem", UIProgbarItem::HEIGHT}})
        .object();
}

SceneObject& EventGoalStore(SceneObject& parent) {
    return SideStore::Make(parent, "dashboard_missions",
                           {{SideList::Goals(), "ui/store/Row", UIZorivezivItem::HeightOf(Form::Once)}}, false)
        .object();
}

const RegisterTemplate STORE_TEMPLATES[] = {{"ui/dashboard/Dinosaurs", LteStore},
                                            {"ui/dashboard/EventResearch", EventResearchStore},
                                            {"ui/dashboard/EventGenerators", EventGeneratorStore},
                                            {"ui/store/EventGoals", EventGoalStore}};

}   // namespace

}   // namespace game
