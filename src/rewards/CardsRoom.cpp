// Loot boxes and upgrade cards, for the two simulations that have them.

#include "core/Room.h"
#include "game/rules/Simulation.h"
#include "items/ItemLiterals.h"
#include "rewards/boxes/LootBoxController.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "ui/UIManager.h"
#include "ui/cards/UIToolTip.h"
#include "missions/rules/MissionController.h"
#include "rewards/rules/LootboxOffers.h"
#include "rewards/rules/Lootboxes.h"
#include "stores/rules/ActualCardStore.h"

namespace game {

namespace {

void Start(Simulation& simulation) {
    PrizeShows::OnRoll.Connect(&simulation, Lootboxes::OpenPrize);
    LootboxOffers::Load();
    ActualCardStore::Init();
    MissionController::OnRankReset.Connect(&simulation, ActualCardStore::RefreshCards);
}

// Rare and epic cards have no progress bar of their own to show, and show the sign of whom they help.
void SetRelatedSprites() {
    constexpr std::pair<const char*, int> SIGNS[] = {
        {"d_feathers"_id, 12},      {"d_hollow_bones"_id, 12}, {"d_herd_behavior"_id, 12}, {"d_ammonoidea"_id, 9},
        {"d_triassic"_id, 16},      {"d_jurassic"_id, 17},     {"d_cretaceous"_id, 18},    {"d_herbivore"_id, 20},
        {"d_carnivore"_id, 21},     {"d_bipedal"_id, 22},      {"d_quadrupedal"_id, 23},   {"d_aquatic"_id, 24},
        {"d_flight"_id, 25},        {"s_ecliptic"_id, 32},     {"s_epic_speed"_id, 40},    {"s_epic_payout"_id, 40},
        {"s_epic_discount"_id, 40}, {"s_epic_speed_2"_id, 35}, {"s_epic_payout_2"_id, 35}, {"s_epic_discount_2"_id, 35},
    };
    for (auto [card, sign] : SIGNS) ui().relatedItemSprites[card] = engine::FindInlineSprite(sign);
}

void AddToScene(engine::SceneObject& world) {
    world.Add<LootBoxController>();
    UIToolTip::OnShowMoreDetails.Connect(&world, [](ItemInfo& item) {
        if (item.nodeType == NodeType::MANAGER) UpgradeCardDetailUI::ShowCardUpgradePopup(item, true);
    });
}

const RegisterRoom room("cards", {.simulations = {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond},
                                  .start = Start,
                                  .step = [](double) { LootboxOffers::SyncClaimsWithCooldowns(); },
                                  .end = LootboxOffers::Save,
                                  .addToScene = AddToScene,
 .addToHud = [](Hud&) { SetRelatedSprites(); },
 .firstFrame = Lootboxes::GrantOwed});

}   // namespace

}   // namespace game
