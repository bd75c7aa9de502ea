#include "boosts/prizes/QuantumCharges.h"

#include "boosts/prizes/FlyingPrizeView.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "tree/gardens/life/SpawnOnPlanet.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"

using namespace engine;

namespace game {

namespace {

using enum GameViewID;

// Some gardens are loaded before the player can go there. A charge that waited in one would keep all others away.
bool IsOpen(GameViewID view) {
    const GardenInfo* garden = FindGarden(view);
    return !garden || garden->chargesOpenedBy.empty() || ItemInfo::FindItem(garden->chargesOpenedBy).OwnsAnyAmountOf();
}

// The place for charges in this garden; null until the garden is loaded.
SpawnOnPlanet* SpawnerOf(GameViewID garden) {
    GameView* view = GameController::GetView(garden);
    return view ? view->Spawner.Get() : nullptr;
}

std::vector<GameViewID> LoadedGardens() {
    std::vector<GameViewID> gardens{GARDEN_DINOS};
    for (const GardenLoader::Garden& garden : GardenLoader::GardenLoadOrder()) {
        if (garden.spawnMutation) gardens.push_back(garden.gardenId);
    }
    std::erase_if(gardens, std::not_fn(SpawnerOf));
    return gardens;
}

}   // namespace

void MutationSpawner::OnFixedStep() {
    if (GameScene::IsMainSim() && !"achievement_first_life"_item->OwnsAnyAmountOf()) return;
    if (schedule.Step(Clocks::FIXED_STEP)) SpawnMutationInWorld();
}

// Hides the charge during shows: it is bright, and has no part in them.
void MutationSpawner::OnFrame() {
    if (mutation) mutation->SetActive(!showRuns);
}

void MutationSpawner::SpawnMutationInWorld() {
    if (mutation) return;
    std::vector<GameViewID> loaded = LoadedGardens();
    auto chosen = ChargeSchedule::ChooseGarden(loaded.size(), [&](size_t index) { return IsOpen(loaded[index]); });
    if (!chosen) return;
    const SpawnOnPlanet& garden = *SpawnerOf(loaded[*chosen]);
    SceneObject& place = garden.GetQuantumChargeParent();
    LogInfo("spawned mutation in {}", place.name);
    Spawn(place, garden.quantumChargeScale);
}

void MutationSpawner::FillGarden(GameViewID garden) {
    const SpawnOnPlanet* spawner = SpawnerOf(garden);
    if (!spawner || !spawner->quantumChargeHolder) return;
    for (const auto& place : spawner->quantumChargeHolder->Children()) Spawn(*place, spawner->quantumChargeScale);
}

void MutationSpawner::Spawn(SceneObject& place, float scale) {
    mutation = FlyingPrizeView::Add(place, FlyingPrize::Kind::ADSuperCell).object();
    mutation->SetScale(scale);
}

}   // namespace game
