// Missions: chapters in the main simulation, ranks in the others.

#include "core/GameScene.h"
#include "core/Room.h"
#include "game/rules/Simulation.h"
#include "missions/rules/MissionContent.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"

namespace game {

namespace {

// An event brings ranks of its own, and has started the controller with them before this room has its turn.
MissionController& Controller() {
    if (MissionController* running = MissionController::GetMissionController()) return *running;
    const RankRule& ranks = MissionContent::Ranks(GameScene::Simulation());
    return GameScene::IsMainSim() ? MissionController::Start(ranks, MissionContent::Chapters())
                                  : MissionController::Start(ranks);
}

void Start(Simulation&) {
    MissionController& controller = Controller();
    controller.ResetRank();
    if (PrimaryMissionController* chapters = controller.PrimaryMissions()) chapters->ForcePatchMissions();
    if (GameScene::IsEventScene()) controller.CheckMissionProgress();
    controller.UpdateMission();
}

void AfterReboot() {
    PrimaryMissionInteractionProgress::CreditActiveMission("stat_ascend", 1);
    Controller().currentRank().tuningElapsed = 0;
    primaryMissions()->ResetUncompletedPrimarySimMissions();
    primaryMissions()->CheckMissionProgress();
}

const RegisterRoom room("missions", {.load = [](SaveFile& save) { Controller().Load(save); },
                                     .store = [](SaveFile& save) { Controller().Store(save); },
                                     .start = Start,
                                     .step = [](double seconds) { Controller().Step(seconds); },
                                     .afterReboot = AfterReboot,
                                     .end = MissionController::End});

}   // namespace

}   // namespace game
