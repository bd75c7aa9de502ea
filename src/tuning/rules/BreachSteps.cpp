/*
 * Finds the breach step that is due from the state of the game and takes it without any show.
 * Nothing is remembered between calls, so the caller asks again after each step.
 */
#include "tuning/rules/BreachSteps.h"

#include "chamber/rules/FutureBreach.h"
#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/RealityReboot.h"
#include "research/rules/FutureNodePresentation.h"
#include "tuning/rules/AutoPlayStage.h"

namespace game {

BreachStep DueBreachStep() {
    if (!GameScene::IsMainSim()) return BreachStep::None;
    // The order matters when several conditions hold: a broken chamber is repaired before the rock
    // is touched, and validation comes last.
    if (AssendReset::pendingBrokenChamber) return BreachStep::Repair;
    if (FutureBreach::DoesRockStand()) return BreachStep::Rock;
    if (FutureNodePresentation(*"k_future_space"_item).IsReadyToUnlock()) return BreachStep::Shard;
    return primaryMissions() && primaryMissions()->IsValidationReady() ? BreachStep::Validation : BreachStep::None;
}

void TakeBreachStep(AutoPlayStage& stage) {
    switch (DueBreachStep()) {
        case BreachStep::Validation: FutureBreach::Crash(); return stage.LeaveWorld(true);
        case BreachStep::Repair:
            FutureBreach::CompleteFutureBreachPt1();
            return AssendReset::HandOverToNanobotTutorial();
        case BreachStep::Rock:
            // Each call is one tap, and the loop runs until a tap returns false. Only then is the
            // second part completed.
            while (FutureBreach::TapRock()) {
            }
            return FutureBreach::CompleteFutureBreachPt2();
        case BreachStep::Shard:
        case BreachStep::None: return;
    }
}

}   // namespace game
