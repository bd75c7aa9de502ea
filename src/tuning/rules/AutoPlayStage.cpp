#include "tuning/rules/AutoPlayStage.h"

#include "core/GameScene.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/RealityReboot.h"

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

// Usually the start of the next scene pays for the last run. Without a screen there is no such scene.
void AutoPlayStage::LeaveWorld(bool) { AscensionCanisters::PayForLastRun(); }

void AutoPlayStage::StartUniverse() { AssendReset::RebootUniverse(); }

}   // namespace game
