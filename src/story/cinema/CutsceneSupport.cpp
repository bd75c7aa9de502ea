#include "story/cinema/CutsceneSupport.h"

#include "core/GameController.h"
#include "ui/UIManager.h"

namespace game {

void MagicCutsceneFixer::OnEnable() {
    if (!bCaseTransitionCamera || !GameController::UI) return;
    hideUI = GameController::UI->object();
    hideUI->SetActive(false);
}

void MagicCutsceneFixer::OnDisable() {
    if (hideUI) hideUI->SetActive(true);
}

}   // namespace game
