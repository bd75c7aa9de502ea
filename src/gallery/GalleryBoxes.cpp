// Boxes and cards, with a made-up collection and without a save:
//
//     deep-time --scene "gallery geodes" --press gold --wait 1 --press prize --wait 0.4 --shot geode.png
//     deep-time --scene "gallery stars" --press grid --wait 1 --shot cards.png

#include "core/BySimulation.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/render/Camera.h"
#include "gallery/Gallery.h"
#include "gallery/widgets/SpareBanks.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/boxes/RewardReveal.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/Lootboxes.h"
#include "stores/cards/CardStore.h"
#include "stores/cards/CardWidgets.h"
#include "stores/cards/UpgradeCardUI.h"
#include "stores/rules/ActualCardStore.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

namespace {

// Every third card is still unknown, and some of the others can rise a level.
void MakeUpCollection() {
    for (ItemInfo* rank : {&*"stat_dino_rank"_item, &*"stat_beyond_rank"_item}) rank->SetOwned(20);
    for (ItemInfo* bar : ItemInfoCacher::SelectItemsOfNodeType(NodeType::PROGRESS_BAR)) {
        bar->SetOwned(1);
        bar->maxLevelReached = bar->currentLevelReached = 2;
    }
    int number = 0;
    for (ItemInfo* card : SortedCards(CardSortType::Rarity)) {
        if (!card->HasRequiredRank() || ++number % 3 == 0) continue;
        card->SetOwned(number % 7);
        card->progress = CopiesNeeded(*card) * (number % 5) / 4 + 1;
    }
    Calculator::SetBank(Cry::MakeE(350) + Cry::MakeC(100));
}

void ShowInList(const char* header, std::function<void(SceneObject&)> fill) {
    ShowOfferPanel({.headerText = header, .objParams = {Contents([=](SceneObject& parent) -> SceneObject& {
                                              SceneObject& list = Look::AddPanelList(parent, "shown");
                                              fill(list);
                                              return *list.Parent();
                                          })}});
}

void AddGrid(SceneObject& list) {
    SceneObject& store = CardStore::Make(list);
    store.Add<LayoutElement>().SetPreferredHeight(520);
    store.Get<CardStore>()->Init();
    store.Get<CardStore>()->OnEnable();
}

void AddOffers(SceneObject& list) {
    ActualCardStore::Init();
    for (const char* rows : {"ui/boosts/Lootboxes", "ui/boosts/Cards", "ui/boosts/Science"})
        Template::Find(rows).Make(list);
}

void AddMultipliers(SceneObject& list) {
    SceneObject& row = AddCenteredRow(list, "tiles", 16);
    row.Get<HorizontalLayout>()->SetPadding(Margins::All(10));
    ItemInfo& mars = *"s_mars"_item;
    "s_webb"_item->SetOwned(1);
    BeyondCards::ConstellationOf(MetaTag::BEYOND_SOLID).levels = {1, 1, 1};
    UpgradeCardUI::Add(row).Init(*mars.Cards().commonSpeed);
    UpgradeCardUI::Add(row).InitRankMultiplier(mars);
    UpgradeCardUI::Add(row).InitConstellation(MetaTag::BEYOND_SOLID, mars);
    UpgradeCardUI::Add(row).InitProbeMultiplier("s_webb", mars);
    "stat_constellation_currency"_item->SetOwned(7);
    BankGroupConstellation::AddTo(list);
}

void BuildBoxes(Scene& scene, SimulationOrigin simulation) {
    UIManager& screens = BuildUI(scene);
    GameScene::SetSimulation(simulation);
    RegisterItems(simulation);
    MakeUpCollection();
    SceneObject& eye = scene.Add("camera");
    eye.Add<Gallery::OpenScreens>();
    eye.Add<Camera>([](Camera& camera) { camera.background = Camera::Background::Sky; });
    eye.Add<LootBoxController>();
    PrizeQueue::OnRoll.Connect(&eye, Lootboxes::OpenPrize);

    SceneObject& buttons =
        AddRect(screens.hudCanvasGroup->object(), "shows").PlaceAt(TOP_LEFT, {16, -16}, {400, 600}).object();
    GridLayout& grid = buttons.Add<GridLayout>();
    grid.SetCellSize({190, 48});
    grid.SetSpacing(6);
    RefreshEvery(eye, 0.1_s, [&buttons] { buttons.SetActive(!LootBoxController::IsInCutscene()); });
    auto add = [&](const std::string& name, std::function<void()> show) {
        Look::AddButton(buttons, name, Look::DISMISS, show);
    };
    for (const LootboxInfo& box : LootboxInfo::All())
        if (box.simulation == simulation && box.isInStore) add(box.id, [&box] { PrizeQueue::GrantBox(box.id); });
    add("grid", [] { ShowInList("grid", AddGrid); });
    add("offers", [] { ShowInList("offers", AddOffers); });
    add("new card", [] {
        ItemInfo& card = *SortedCards(CardSortType::Rarity).end()[-2];
        card.SetOwned(0);
        card.progress = 0;
        PrizeQueue::GrantCard(card);
    });
    add("summary", [&eye] {
        constexpr BySimulation<const char*> DEAREST{.main = "diamond", .beyond = "blue_giant"};
        eye.Get<Gallery::OpenScreens>()->StartRoutine(
            CollectAllRewards(Lootboxes::Open(*LootboxInfo::Find(*DEAREST), 3), 3));
    });
    add("prestige card", [] { LootBoxController::GivePrestigeCard(1); });
    if (simulation == SimulationOrigin::Dinosaurs) add("five stones", [] { PrizeQueue::GrantBox("stone", 5); });
    else add("multipliers", [] { ShowInList("multipliers", AddMultipliers); });
}

const RegisterScene geodes("gallery geodes", [](Scene& scene) { BuildBoxes(scene, SimulationOrigin::Dinosaurs); });
const RegisterScene stars("gallery stars", [](Scene& scene) { BuildBoxes(scene, SimulationOrigin::Beyond); });

}   // namespace

}   // namespace game
