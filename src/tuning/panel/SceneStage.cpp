/*
 * Carries the steps of automated play out in the visible game by handing each to the scene, view
 * or panel code that does it. It keeps no state of its own, so one shared instance is enough.
 */
#include "tuning/panel/SceneStage.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "prestige/reboot/RebootSequence.h"
#include "prestige/reboot/RecoveryShow.h"
#include "prestige/reboot/StartUniverse.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

SceneStage& SceneStage::Instance() {
    static SceneStage stage;
    return stage;
}

bool SceneStage::IsReady() const {
    bool stands = GameScene::IsMainSim() && GameController::instance() && Preloader::bLoadComplete;
    return stands && !TransitionUI::IsUnderWay() && !RebootSequence::IsUnderWay() && !Recovery::IsRecoveryRunning() &&
           !game::StartUniverse::IsShowRunning();
}

void SceneStage::LeaveWorld(bool isFast) { RebootSequence::LeaveScene(isFast, false); }
// The qualified name is needed: inside this class, StartUniverse alone means this method and not
// the class.
void SceneStage::StartUniverse() { game::StartUniverse::OnPressedYes(); }

void SceneStage::ClosePanels() {
    if (UIBasePanel::HasActivePanels()) UIBasePanel::CloseAllPanels();
}

void SceneStage::ShowTree() {
    // A tree that is already the current view is not loaded again, so this can be asked for
    // repeatedly.
    if (GameController::currentViewID != GameViewID::TREE) GameController::LoadView(GameViewID::TREE);
}

void SceneStage::ShowNew(ItemInfo& item) { GameController::CenterMapOnItem(&item, false); }

}   // namespace game
