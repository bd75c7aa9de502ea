/*
 * Keeps a cutscene undisturbed while the object lives: its locks are taken before panels close and
 * the HUD fades, and the destructor shows the HUD again.
 */
#include "tree/cinema/StageHold.h"

#include "engine/scene/Scene.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

StageHold::StageHold()
    : show(showRuns.Take()),
      stage(isHeld.Take()),
      camera(GameView::disableCamMovement.Take()),
      back(noWayBack.Take()),
      hud(ui().hudCanvasGroup) {
    UIBasePanel::CloseAllPanels();
    TakeInput();
    if (hud) hud->FadeOut(1_s);
    if (ui().Popups) (floaters = ui().Popups->object().GetOrAdd<CanvasGroup>())->SetAlpha(0);
}

StageHold::~StageHold() {
    // isHeld ends before the HUD returns; the other holds end after this body, with their members.
    stage.reset();
    if (floaters) floaters->SetAlpha(1);
    if (hud && !world().IsTearingDown()) hud->FadeIn(2_s);
}

void StageHold::LetPlayerAnswer() { input.End(); }

}   // namespace game
