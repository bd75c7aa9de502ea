#include "tuning/rules/AutoPlayStage.h"

#include "core/GameScene.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/AssendReset.h"

namespace game {

AutoPlayStage& AutoPlayStage::WithoutScreen() {
    static AutoPlayStage stage;
    return stage;
}

bool AutoPlayStage::IsReady() const { return GameScene::IsMainSim(); }

void AutoPlayStage::Reboot(bool isFast) {
    AssendReset::BigResetWithoutTransition();
    LeaveWorld(isFast);
}

// No new scene begins, whose start would pay.
void AutoPlayStage::LeaveWorld(bool) { AscensionCanisters::PayForLastRun(); }

void AutoPlayStage::StartUniverse() { AssendReset::RebootUniverse(); }

}   // namespace game
