#include "engine/base/Clocks.h"
#include "engine/input/Input.h"
#include "game/GameControllerBase.h"
#include "game/KeyExclusion.h"
#include "game/TransitionUI.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/CameraReticule.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/cinema/StageHold.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/hud/Hud.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/UIManager.h"
#include "ui/hud/HudDragHandles.h"
#include "ui/navigation/GamepadNavExperiment.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

bool IsPulledOut(const HudBase& hud) {
    return hud.GetState() == HudState::Split || hud.GetState() == HudState::Maximized;
}

bool IsCardOpen() {
    const auto* hud = dynamic_cast<const Hud*>(ui().hud.Get());
    return GameViewTechTree::CurrentInfo() && hud && !hud->Tooltips->Area().IsEmpty();
}

}   // namespace

void GameControllerBase::HandleKeys() {
    // Whoever presses once too often to close something doesn't want to leave the game.
    constexpr double IN_A_ROW = 0.6;   // seconds from press to press
    double now = clocks().RealTime();
    bool isEscape = input().WasPressed(Key::Escape);
    bool mayLeave = isEscape && now - std::exchange(lastEscape, now) >= IN_A_ROW;

    if (TransitionUI::IsUnderWay()) return;   // the scene that goes is saved already
    if (UINewLifeController* card = UINewLifeController::newLifeInstance.Get();
        card && !UIBasePanel::HasActivePanels() && (isEscape || input().WasPressed(Key::Enter)))
        return void(card->TryClickOK());
    // A presentation that keeps controllers off the world keeps the keys off it, too.
    if (Tarn::Quill::Gamepad::GamepadNavExperiment::IsModalLocked() && !UIBasePanel::HasActivePanels()) return;
    bool goesBack = isEscape && UIManager::bBackButtonActive && !StageHold::noWayBack;
    // The chamber takes the key for itself, and the side panel's key with it.
    bool isTaken = goesBack && GameController::currentViewID == GameViewID::GARDEN_SIMULACRUM;
    if (goesBack) GoBack(mayLeave);
    if (input().WasPressed(Key::Tab) && !isTaken && MayToggleDashboard() && !UIBasePanel::HasActivePanels())
        CycleHUDState();
    // Where the mouse can't reach the world, keys don't tap it either.
    if (UIManager::IsInputEnabled && !StageHold::IsHeld() && !UIBasePanel::HasActivePanels()) HandleTapKeys();
}

void GameControllerBase::HandleTapKeys() {
    if (CheckAnyKeyboardButtonDown()) GCTapBG(input().MousePosition());
}

// One step back: out of whatever lies on top; in the end, out of the game.
void GameControllerBase::GoBack(bool mayLeave) {
    if (GameController::currentViewID == GameViewID::GARDEN_SIMULACRUM) return;
    if (UIBasePanel* panel = UIBasePanel::ActivePanel()) return panel->GoBack();
    bool isTaken = false;
    GameController::OnStepBack.Raise(isTaken);
    if (isTaken) return;
    HudBase* hud = ui().hud.Get();
    if (hud && IsPulledOut(*hud)) return hud->SetState(HudState::Minimized);
    if (GameController::currentViewID == GameViewID::ASCENSION) return GameViewAscension::Close();
    if (GameView* view = GameController::CurrentView(); view && view->GoBack()) return;
    if (ui().reticule->Target()) return DoCancelSelectionHelper();
    // The card of what is selected is the last thing that can lie open.
    if (IsCardOpen()) return GameViewTechTree::SetCurrentInfo(nullptr);
    if (mayLeave) GameController::ShowExitGame();
}

void GameControllerBase::CycleHUDState() {
    HudBase* hud = ui().hud.Get();
    // During a show the player wouldn't see the panel, only how the world moves aside for it.
    if (!hud || !UIManager::IsInputEnabled || StageHold::noWayBack) return;
    bool mayOpen = MayToggleDashboard() || GameController::currentViewID == GameViewID::ASCENSION;
    bool isOut = IsPulledOut(*hud);   // a tab's button opens the panel earlier than this key does
    if (!isOut && (hud->GetState() != HudState::Minimized || !mayOpen)) return;
    hud->SetState(isOut ? HudState::Minimized : HudState::Split);
    HudHandle::OnMovedByHand.Raise(hud->GetState());
}

}   // namespace game
