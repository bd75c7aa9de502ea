/*
 * Builds and runs the grid of collectible cards in the dashboard, with a row of series tabs and a
 * sortable heading above it. Make creates the widgets, Init later fills the grid with tiles, and
 * OnEnable sizes, refreshes and sorts them. The tabs and the heading share one piece of state from
 * outside the store, the shown series: a tab writes it and then asks the store to refresh. Sorting
 * and resizing raise the data desync flag, and SyncData fits the controller's navigation to the
 * columns that the grid has room for.
 */
#include "stores/cards/CardStore.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "stores/cards/Beyond_Lootbox_Info.h"
#include "stores/cards/UIBuyable.h"
#include "stores/lists/StoreButtons.h"
#include "text/Localization.h"
#include "text/LocalizedBeyondText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;
using namespace Tarn::Quill;

namespace game {

namespace {

// The index ties things together: SERIES[i] belongs to tab i, to the term cards_series_{i + 1} and
// to the sprite series_{i + 1}.
constexpr std::array SERIES = {MetaTag::BEYOND_SERIES_1, MetaTag::BEYOND_SERIES_2};
constexpr float GAP_OF_CARDS = 10;   // between two cards of a row

const RegisterTemplate cardStore("ui/dashboard/Cards", CardStore::Make);

}   // namespace

Beyond_Card_Tabs& Beyond_Card_Tabs::Add(SceneObject& parent, std::function<void()> onSelected) {
    SceneObject& row = Look::AddRow(parent, "series", 6);
    return row.Add<Beyond_Card_Tabs>([&](Beyond_Card_Tabs& made) {
        for (size_t i = 0; i < SERIES.size(); ++i) {
            // The handler outlives this loop and this call, so it copies i and onSelected. It sets
            // the series first, so that the refresh in onSelected already sees the new one.
            UIToggleButton& tab = Look::AddTab(row, fmt::format("cards_series_{}", i + 1), nullptr, [=] {
                SetShownSeries(SERIES[i]);
                onSelected();
            });
            tab.object().name = fmt::format("series {}", i + 1);
            tab.Get<LayoutElement>()->SetFlexible({1, 0});
            Look::KeepToOneLine(static_cast<Label&>(*tab.sign));
            made.tabs[i] = &tab;
        }
        // This tab isn't kept in tabs, so SetTabVisualState never marks it as the active one.
        Look::AddTab(row, "?", nullptr,
                     [] {
                         ShownSeries() == SERIES[0] ? Beyond_Lootbox_Info::ShowSeriesOneInfo()
                                                    : Beyond_Lootbox_Info::ShowSeriesTwoInfo();
                     })
            .object()
            .name = "about the series";
        RefreshEvery(row, 0.5_s, [&made] { made.SetTabVisualState(); });   // copies and money also come by themselves
    });
}

// Hides the whole row while there are no series to choose from. A sign gets a number only when
// some card can rise: with three in the second series it reads icon, name and "(3)".
void Beyond_Card_Tabs::SetTabVisualState() {
    object().SetActive(HasSeriesTabs());
    for (size_t i = 0; i < tabs.size(); ++i) {
        // The heading below names the series by its sign alone.
        std::string name = localization().Get(fmt::format("cards_series_{}", i + 1));
        int rising = CountCardsThatCanRise(SERIES[i]);
        std::string count = rising > 0 ? fmt::format(" <color={}>({})</color>", Look::AFFORDABLE.Name(), rising) : "";
        Look::SetTerm(static_cast<Label&>(*tabs[i]->sign),
                      fmt::format("<sprite name=series_{} tint=1> {}{}", i + 1, name, count));
        tabs[i]->SetActiveMenuItem(ShownSeries() == SERIES[i]);
    }
}

SceneObject& CardStore::Make(SceneObject& parent) {
    SceneObject& panel = Look::AddColumn(parent, "cards");
    // Sets the pointers that Refresh, SizeSlots and SyncData use without a null check.
    panel.Add<CardStore>([&](CardStore& store) {
        store.seriesTabs = &Beyond_Card_Tabs::Add(panel, [&store] { store.Refresh(); });
        SceneObject& head = Look::AddRow(panel, "head");
        store.headerText = &Look::AddName(head, "d_cards");
        store.headerText->object().Add<LayoutElement>().SetFlexible({1, LayoutElement::UNSET});
        BtnSortCards::Add(head, store.sortType, [&store](CardSortType type) { store.SortCards(type); });

        SceneObject& list = Look::AddList(panel, "card list");
        list.Parent()->GetOrAdd<LayoutElement>().SetFlexible({1, 1});
        store.upgradeContainer = AddRect(list, "grid").object();
        GridLayout& grid = store.upgradeContainer->Add<GridLayout>();
        grid.SetSpacing({GAP_OF_CARDS, 16});
        grid.SetPadding({.left = 4, .right = 4, .top = 14, .bottom = 8});
        grid.SetAlignment(TOP);
        store.upgradeTemplate = Template::Find("ui/UIBuyableStore");
    });
    return panel;
}

void CardStore::Init() {
    for (ItemInfo* card : SortedCards(CardSortType::Rarity)) AddRow(*card);
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { SizeSlots(); });
    // Nothing is redrawn while the store is inactive, because OnEnable refreshes it anyway when it
    // shows again.
    auto refresh = [this] {
        if (IsActive()) Refresh();
    };
    Calculator::OnUpdate.Connect(this, refresh);
    localization().OnLanguageChanged.Connect(this, refresh);
}

// Catches up with what was skipped while the store was inactive, and keeps the last chosen order.
void CardStore::OnEnable() {
    SizeSlots();
    Refresh();
    SortCards(sortType);
}

void CardStore::Refresh() {
    seriesTabs->SetTabVisualState();
    // Outside the Beyond the heading keeps the term that Make gave it.
    if (GameScene::IsBeyond())
        Look::SetTerm(*headerText, LocalizedBeyondText::SeriesEnhancement(ShownSeries() == SERIES[1]));
    BaseStore::Refresh();
}

bool CardStore::IsTabShown() const {
    // The gate is looked up once, on the first call, but asked anew on each call.
    static const Gate hasCards = Gates::Named("Beyond cards");
    return hasCards();
}

int CardStore::GetCount() { return CountCardsThatCanRise(); }

void CardStore::SortCards(CardSortType type) {
    sortType = type;
    // Counts only the cards that have a tile, so the others leave no gap: if the second of three
    // has none, the rest get places 0 and 1.
    size_t place = 0;
    for (ItemInfo* card : SortedCards(type)) {
        auto* tile = static_cast<UIBuyable*>(GetItem(card->type));
        if (!tile) continue;
        tile->object().SetSiblingIndex(place++);
        tile->Shine();
    }
    RaiseDataDesyncFlag();
}

void CardStore::SortCardRarity(CardRarity rarity) {
    for (const Ref<UIItem>& tile : allItems) tile->object().SetActive(IsOfRarity(*tile->itemInfo, rarity));
}

void CardStore::SizeSlots() {
    bool isWide = UIManager::Orientation() == GameOrientation::Landscape;
    // A new cell size changes how many columns fit, hence the flag below.
    upgradeContainer->Get<GridLayout>()->SetCellSize(isWide ? Vector2(94, 140) : Vector2(115, 170));
    RaiseDataDesyncFlag();
}

// Three cards stand in a row, and more in an upright window.
void CardStore::SyncData() {
    const GridLayout& grid = *upgradeContainer->Get<GridLayout>();
    float room = grid.rect().Width() - grid.Padding().Size().x;
    // The last card of a row has no gap after it, so one gap is added to the room. Three cells of
    // 94 need 3 × 94 + 2 × 10 = 302, and (302 + 10) / 104 gives 3, where 302 / 104 would be cut to
    // 2.
    int fitting = int((room + GAP_OF_CARDS) / (grid.CellSize().x + GAP_OF_CARDS));
    // The exchange stores the new count while comparing it with the old one. Only a changed count
    // needs a new model, as a grid group is made for a given number of columns.
    if (std::exchange(columns, fitting) == fitting) return BaseStore::SyncData();
    // Has to be read before the old model is replaced, so that the controller's selection can
    // carry over.
    const IUINode* selected = model ? model->Selection() : nullptr;
    model = std::make_unique<CustomNavModel>(CustomNavModel::USE_Y_AXIS);
    navModelGroup = model->AddGridGroup(columns, GetNavFilteredItems());
    model->TrySelect(selected);
}

}   // namespace game
