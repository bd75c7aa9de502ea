/*
 * Fills a gallery page with tooltip cards for up to ten random items of the main simulation.
 * BuildCards first sets the simulation, registers its items and fills the bank, because TenItems
 * then reads the shared item table and changes owned counts in it. Each chosen item gets a grid
 * cell, a card built inside that cell, and a component that hands the item to the card on start.
 */
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "engine/render/Screen.h"
#include "items/ItemRegistration.h"
#include "scenes/gallery/Gallery.h"
#include "ui/cards/UIToolTip.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Others at every start: what looks good on ten of them looks good on all.
std::vector<ItemInfo*> TenItems() {
    using enum CategoryType;
    constexpr std::array KINDS = {UPGRADE, RESEARCH,  UPGRADE_TECH, RESEARCH_TECH,
                                  TROPHY,  ASCENSION, ACHIEVEMENT,  STORE};
    std::vector<ItemInfo*> items;
    for (auto& [id, item] : ItemInfo::items()) {
        bool isOfThisWorld =
            item->origin == SimulationOrigin::MainSimulation || item->origin == SimulationOrigin::Invalid;
        bool isKnown = isOfThisWorld && !item->DisplayName().empty();
        if (isKnown && std::ranges::find(KINDS, item->category) != KINDS.end()) items.push_back(item);
    }
    engine::random().Shuffle(items);
    // Taking the smaller count keeps resize from padding a short list with null pointers, which
    // the loop below would dereference.
    items.resize(std::min<size_t>(items.size(), 10));
    for (ItemInfo* item : items) {
        int most = item->MaxCanEverOwn();
        // About half of the items keep the count they had. A negative limit is replaced by 200 as
        // the upper bound, while a limit of 5 gives the bounds 1 and 6.
        if (engine::random().Chance(0.5)) item->SetOwned(engine::random().Range(1, most < 0 ? 200 : most + 1));
    }
    return items;
}

// Shows its item from its first frame on.
class CardOf final : public Component {
public:
    Ref<ItemInfo> item;
    void OnStart() override { object().GetInChildren<UIToolTip>(Inactive::Include)->SetInfo(item.Get()); }
};

}   // namespace

void Gallery::BuildCards(SceneObject& page) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    Calculator::SetBank({1e9, 1e5, 35, 0, 0, 0, 0, 0});
    AddPageCanvas(page);
    SceneObject& list = Look::AddList(page, "cards", 0);
    RectOf(*list.Parent()).Fill({.left = 16, .right = 6, .top = 84});
    SceneObject& grid = AddRect(list, "grid").object();
    bool isWide = screen().IsPortrait();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize(isWide ? Vector2(680, 330) : Vector2(326, 620));
    layout.SetSpacing(16);
    for (ItemInfo* item : TenItems()) {
        SceneObject& cell = AddRect(grid, item->type).object();
        UIToolTip& card = UIToolTip::Build(cell, "card", {.isWide = isWide});
        RectOf(card.object()).SetAnchors(TOP_LEFT, TOP_RIGHT).SetPivot(TOP).SetSizeDelta({0, 0});
        // The item is set while the component is being added, since OnStart reads it.
        cell.Add<CardOf>([&](CardOf& shown) { shown.item = *item; });
    }
}

}   // namespace game
