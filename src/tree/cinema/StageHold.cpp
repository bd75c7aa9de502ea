#include "tree/cinema/StageHold.h"

#include "core/GameController.h"
#include "core/NewLife.h"
#include "economy/ShootingStarController.h"
#include "engine/scene/Scene.h"
#include "prestige/reboot/RecoveryShow.h"
#include "stores/rules/BurstsAndWarps.h"
#include "tree/views/GameView.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

StageHold::StageHold()
    : stage(isHeld.Take()),
      camera(GameView::disableCamMovement.Take()),
      back(noWayBack.Take()),
      hud(ui().hudCanvasGroup) {
    UIBasePanel::CloseAllPanels();
    TakeInput();
    if (hud) hud->FadeOut(1_s);
    if (ui().Popups) (floaters = ui().Popups->object().GetOrAdd<CanvasGroup>())->SetAlpha(0);
}

StageHold::~StageHold() {
    stage.reset();
    if (floaters) floaters->SetAlpha(1);
    if (hud && !world().IsTearingDown()) hud->FadeIn(2_s);
}

void StageHold::LetPlayerAnswer() { input.End(); }

bool IsStageFree() {
    GameViewID view = GameController::currentViewID;
    return view != GameViewID::INTRO && view != GameViewID::NONE && UIManager::IsInputEnabled && !newLifeInProgress &&
           !TimeWarp::timeWarpInProgress && ShootingStarController::timeleft <= 0 && !GameController::changesScene &&
           !Recovery::IsRecoveryRunning() && !Tarn::Quill::Gamepad::GamepadNavExperiment::IsModalLocked() &&
           !UIBasePanel::HasActivePanels() && !(ui().hud && ui().hud->GetState() == HudState::Unloaded);
}

}   // namespace game
