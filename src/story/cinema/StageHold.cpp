#include "story/cinema/StageHold.h"

#include "engine/scene/Scene.h"
#include "tree/views/GameView.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

StageHold::StageHold() : hud(ui().hudCanvasGroup) {
    UIBasePanel::CloseAllPanels();
    TakeInput();
    if (hud) hud->FadeOut(1_s);
}

StageHold::~StageHold() {
    GameView::disableCamMovement = false;
    UIManager::bBackButtonActive = true;
    if (hud && !world().IsTearingDown()) hud->FadeIn(2_s);
}

void StageHold::LetPlayerAnswer() {
    input.End();
    GameView::disableCamMovement = true;
    UIManager::bBackButtonActive = false;
}

}   // namespace game
