// The Beyond's store: one column with a section and a tab for each of its lists. Sections come with their first row.
// The trophies are a store of their own: their tab shows them alone.

#include "beyond/rules/BeyondLists.h"
#include "simulations/rows/SideStore.h"
#include "simulations/rows/UIProgbarItem.h"
#include "simulations/rows/UITrophyItem.h"
#include "stores/lists/StoreButtons.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

namespace {

using enum BeyondList::Section;

struct StoreTab {
    BeyondList::Section section;
    const char *id, *heading, *icon;
};

// The furthest bodies stand on top, as within each list.
constexpr StoreTab TABS[] = {{Intergalactic, "intergalactic", "s_store_intergalactic", "ui/sky/group"},
                             {Sentience, "milky way", "s_store_milky_way", "ui/sky/galaxy"},
                             {Kuiper, "kuiper", "s_store_kuiper", "ui/sky/belt"},
                             {Celestial, "celestial", "s_store_celestial", "ui/sky/sun"},
                             {Trophy, "trophies", "s_store_trophies", "ui/icons/trophy"}};
static_assert(std::end(TABS)[-1].section == Trophy);

SideStore::List ListOf(BeyondList::Section section) {
    if (section >= LateTrophy)
        return {BeyondList::Of(section), "ui/UIStoreTrophyItem", UITrophyItem::HEIGHT, section == LateTrophy};
    return {BeyondList::Of(section), "ui/UIStoreProgbarItem", UIProgbarItem::HEIGHT};
}

void ShowSections(SectionTabs& sections) {
    for (int i = 0; i < std::ssize(TABS); ++i) {
        BeyondList& list = BeyondList::Of(TABS[i].section);
        sections.SetShown(i, TABS[i].section == Celestial || !list.Shown().empty());
        int lateTrophies = TABS[i].section == Intergalactic ? BeyondList::Of(LateTrophy).GetCount() : 0;
        sections.Tab(i).SetCount(list.GetCount() + lateTrophies);
    }
}

SceneObject& Beyond_Store_Tabs(SceneObject& parent) {
    SceneObject& panel = AddRect(parent, "store").object();
    SectionTabs& sections = AddSectionTabs(panel);
    panel.Add<SideStore>([&](SideStore& store) {
        for (const StoreTab& tab : TABS) {
            SceneObject& column = sections.AddSection(tab.id, "", FindSprite(tab.icon));
            AddHoverName(sections.Strip().tabs.back()->object(), tab.heading);
            Look::AddName(column, tab.heading);
            if (tab.section == Intergalactic) store.AddList(column, ListOf(LateTrophy));
            store.AddList(column, ListOf(tab.section));
        }
        std::vector<StoreList*> lists;
        for (const StoreTab& tab : TABS) lists.push_back(&BeyondList::Of(tab.section));
        AddWordsForNothing(panel, lists);
        sections.KeepApart(int(std::size(TABS)) - 1);
    });
    BtnPurchaseOrder::Add(sections.Strip().object());
    RefreshEvery(panel, {}, [&sections] { ShowSections(sections); });
    return panel;
}

const RegisterTemplate store("ui/dashboard/Bodies", Beyond_Store_Tabs);

}   // namespace

}   // namespace game
