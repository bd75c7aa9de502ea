// Saves of older versions of the game: converted as the main simulation starts, and explained afterwards. What can be
// put right in the record itself, before the game runs, is in save/migration/.

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Counters.h"
#include "economy/TimeManager.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "oldsaves/RealityRebootPopups.h"
#include "oldsaves/rules/MissionsV2Migration.h"
#include "oldsaves/rules/PrimarySimPatching.h"
#include "oldsaves/rules/RealityRebootConversion.h"
#include "save/SaveSystem.h"
#include "save/migration/SaveConversion.h"
#include "save/migration/SaveMigration.h"
#include "save/migration/SaveRepairs.h"
#include "tree/nodes/ConnectionUpdates.h"

namespace game {

namespace {

using Conversion = RealityRebootConversion;

void Start(Simulation& simulation) {
    if (!SaveSystem::HasGame()) return;
    bool isOld = !rebootConverted || !futureConverted || Conversion::stage() == ConversionStage::Started;
    Conversion::ConvertOrResume();
    PrimarySimPatching::Patch();
    PrimarySimPatching::FutureConversion();
    if (isOld) SaveSystem::SaveGame();
    if (!Conversion::convertedSave) return;
    TimeManager::instance().OnReturnFromIdle.Connect(&simulation, [](double) { Conversion::CapTime(); });
    TimeManager::OnIdleIncomeCollected.Connect(&simulation, Conversion::CompleteConversion);
    PlayerLevel::OnLevelUp.Connect(&simulation, [] { Conversion::CheckStore(PlayerLevel::currentLevel()); });
}

// A player who left while their engine was being bought gets the rest once all rooms listen: some upgrades bring gifts.
void GoOnBuying() {
    if (Conversion::stage() == ConversionStage::WaitingForSim) Conversion::CompleteConversion();
}

// In the first run after the conversion, upgrades that add entropy count 50 generators in each garden: such a player
// has had as many.
void Count(Counters& counters) {
    constexpr int LEVELS_AFTER_CONVERSION = 50;
    int ascensions = Conversion::convAscensions;
    if (ascensions > 0 && ascensions == "stat_ascend"_item->OwnedInt())
        counters.levelsForEntropy = LEVELS_AFTER_CONVERSION;
}

void Migrate(const SaveFile& save) {
    MissionsV2Migration::Run(save.primaryMissions.has_value());
    PrimarySimPatching::PatchAscensionItems();
}

void AddToScene(engine::SceneObject& world) {
    if (!Conversion::isConverting() && !corruptionFound->IsFound()) return;
    auto& popups = world.AddChild("| Old save |").Add<RealityRebootPopups>();
    SaveConversion::OnCompleted.Connect(&popups, ConnectionUpdates::TriggerUpdateAll);
}

const RegisterRoom room("old saves", {.simulations = {SimulationOrigin::MainSimulation},
                                      .migrate = Migrate,
                                      .count = Count,
                                      .load = [](SaveFile& save) { Conversion::PrepareBackup(save); },
                                      .start = Start,
                                      .everySecond = GoOnBuying,
                                      .addToScene = AddToScene});

}   // namespace

}   // namespace game
