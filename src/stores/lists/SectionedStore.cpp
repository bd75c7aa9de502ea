#include "stores/lists/SectionedStore.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "stores/lists/StoreButtons.h"
#include "stores/rows/StoreRow.h"
#include "stores/rules/GeneratorList.h"
#include "stores/rules/ResearchList.h"
#include "ui/hud/DashboardUI.h"
#include "ui/kit/Look.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace game {

constexpr int LIFE = 0, CIV = 1;
using Form = UIZorivezivItem::Form;

// -- Both tabs

SceneObject& SectionedStore::Build(StoreList& life, StoreList& civ, const char* rowTemplate, float rowHeight,
                                   bool megaScroll) {
    sections = AddSectionTabs(object(), megaScroll);
    auto addList = [&](const char* id, const char* term, StoreList& list) -> ListStore& {
        SceneObject& column = sections->AddSection(id, term);
        if (megaScroll && &list == &civ) Look::AddLine(column);
        return column.Add<ListStore>(
            [&](ListStore& store) { BuildListStore(store, list, Template::Find(rowTemplate), rowHeight); });
    };
    lifeStore = addList("life", "w_life", life);
    civStore = addList("civ", "w_civ", civ);

    AddWordsForNothing(object(), {&life, &civ}, "lte_research_done");   // generators can always be had again
    return sections->Strip().object();
}

void SectionedStore::ShowSections() {
    for (auto [section, store] : {std::pair(LIFE, lifeStore.Get()), {CIV, civStore.Get()}}) {
        sections->SetShown(section, !store->list->Shown().empty());
        sections->Tab(section).SetCount(store->GetCount());
    }
    int64_t version = lifeStore->OrderVersion() + civStore->OrderVersion();
    if (std::exchange(navigatedVersion, version) != version) RaiseDataDesyncFlag();
}

UIItem* SectionedStore::GetItem(std::string_view type) const {
    UIItem* row = lifeStore->GetItem(type);
    return row ? row : civStore->GetItem(type);
}

void SectionedStore::Refresh() {
    if (!IsActive()) return;   // a hidden tab has no rows, and the lists follow purchases by themselves
    ShowSections();
    lifeStore->Refresh();
    civStore->Refresh();
}

void SectionedStore::UpdateCanAfford() {
    ShowSections();
    lifeStore->UpdateCanAfford();
    civStore->UpdateCanAfford();
}

int SectionedStore::GetCount() { return lifeStore->GetCount() + civStore->GetCount(); }

void SectionedStore::ScrollToLife() { sections->ScrollToSection(LIFE); }

void SectionedStore::ScrollToCiv() {
    if (!civStore->list->Shown().empty()) sections->ScrollToSection(CIV);
}

UIItem* SectionedStore::ScrollTo(std::string_view itemID) {
    ItemInfo* item = ItemInfo::FindItemOrNull(itemID);
    Refresh();
    for (auto [section, store] : {std::pair(LIFE, lifeStore.Get()), {CIV, civStore.Get()}}) {
        if (!item || !IsActive() || std::ranges::count(store->list->Shown(), Ref(item)) == 0) continue;
        sections->SnapToSection(section);
        return store->ScrollTo(*item);
    }
    return nullptr;
}

Tarn::Quill::NavNodes SectionedStore::GetNavFilteredItems() {
    Tarn::Quill::NavNodes nodes = lifeStore->GetNavFilteredItems();
    std::ranges::copy(civStore->GetNavFilteredItems(), std::back_inserter(nodes));
    return nodes;
}

void SectionedStore::OnSelectionChanged() {
    auto* entry = dynamic_cast<ListStore::Entry*>(Selection());
    focusItem = entry ? entry->Show() : nullptr;
}

// -- Generators

static void SortGenerators() {
    GeneratorList::Life().SortValue();
    GeneratorList::Civ().SortValue();
}

SceneObject& GeneratorStore::Make(SceneObject& parent, bool megaScroll) {
    SceneObject& panel = AddRect(parent, "generators").object();
    panel.Add<GeneratorStore>([&](GeneratorStore& store) {
        SceneObject& buttons = store.Build(GeneratorList::Life(), GeneratorList::Civ(), "ui/store/GeneratorRow",
                                           UIZorivezivItem::HeightOf(Form::Generator), megaScroll);
        BtnSortGenerators::Add(buttons);
        BtnPurchaseOrder::Add(buttons);
    });
    return panel;
}

void GeneratorStore::Init() {
    initTracker.AddTrackedListener(GameController::OnItemBought, SortGenerators);
    initTracker.AddTrackedListener(Calculator::OnPurchase, [this](const Purchase& purchase) {
        for (GeneratorList* list : {&GeneratorList::Life(), &GeneratorList::Civ()})
            if (IsActive() && list->Has(*purchase.item)) list->SortValue();
    });
    initTracker.AddTrackedListener(DashboardUI::OnPanelStateChanged, [this](AbstractDashboard::PanelState state) {
        if (state == AbstractDashboard::PanelState::Civ) ScrollToCiv();
    });
}

void GeneratorStore::OnEnable() { SortGenerators(); }

// -- Research

SceneObject& ResearchStore::Make(SceneObject& parent, bool megaScroll) {
    SceneObject& panel = AddRect(parent, "research").object();
    panel.Add<ResearchStore>([&](ResearchStore& store) {
        store.Build(ResearchList::Entropy(), ResearchList::Ideas(), "ui/store/Row",
                    UIZorivezivItem::HeightOf(Form::Once), megaScroll);
    });
    return panel;
}

void ResearchStore::OnEnable() {
    ResearchList::Entropy().SortListMainGame();
    ResearchList::Ideas().SortListMainGame();
}

static const RegisterTemplate generators("ui/dashboard/Generators",
                                         [](SceneObject& parent) -> auto& { return GeneratorStore::Make(parent); });
static const RegisterTemplate research("ui/dashboard/Research",
                                       [](SceneObject& parent) -> auto& { return ResearchStore::Make(parent); });

}   // namespace game
