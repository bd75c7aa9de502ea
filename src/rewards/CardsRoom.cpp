// Loot boxes and upgrade cards, for the two simulations that have them.

#include "core/Room.h"
#include "game/rules/Simulation.h"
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

const RegisterRoom room("cards", {.simulations = {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond},
                                  .start = Start,
                                  .step = [](double) { LootboxOffers::SyncClaimsWithCooldowns(); },
                                  .end = LootboxOffers::Save,
                                  .firstFrame = Lootboxes::GrantOwed});

}   // namespace

}   // namespace game
