/*
 * Turns key presses into steps through what lies open. Escape goes one layer back, Tab moves the
 * dashboard in or out, and other keys may tap the world below the mouse. GoBack ends at the first
 * layer it finds open, so it offers to leave the game when none of them is.
 */
#include "engine/input/Input.h"
#include "engine/system/Application.h"
#include "game/GameController.h"
#include "game/KeyExclusion.h"
#include "items/ItemLiterals.h"
#include "presentation/CameraHandlerTarget.h"
#include "presentation/CameraReticule.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TapEmptySpace.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

bool IsPulledOut(const HudBase& hud) {
    return hud.GetState() == HudState::Split || hud.GetState() == HudState::Maximized;
}

}   // namespace

void GameController::HandleKeys() {
    if (input().WasPressed(Key::Escape) && UIManager::bBackButtonActive) GoBack();
    if (input().WasPressed(Key::Tab) && !UIBasePanel::HasActivePanels()) ToggleDashboard();
    // Any other key taps what lies below the mouse, wherever that is empty.
    if (!CheckAnyKeyboardButtonDown() || UIBasePanel::HasActivePanels()) return;
    GameView* view = CurrentView();
    // The tap needs a view whose own object carries a TapEmptySpace; without one the key has no
    // effect.
    auto* space = view ? view->object().Get<TapEmptySpace>() : nullptr;
    if (space) space->TriggerBackgroundTap(input().MousePosition());
}

// One step back: out of whatever lies on top; in the end, out of the game.
void GameController::GoBack() {
    if (currentViewID == GameViewID::GARDEN_SIMULACRUM) return;
    if (UIBasePanel* panel = UIBasePanel::ActivePanel()) return panel->GoBack();
    HudBase* hud = ui().hud.Get();
    // A press undoes one layer at a time: with the dashboard split and a tree item selected, the
    // first press minimizes the dashboard and the next one clears the item.
    if (hud && IsPulledOut(*hud)) return hud->SetState(HudState::Minimized);
    // The card of what is selected is the last thing that can lie open.
    if (currentViewID == GameViewID::TREE && GameViewTechTree::CurrentInfo())
        return GameViewTechTree::SetCurrentInfo(nullptr);
    // The tree and the ascension view have separate current items, so the view on the screen
    // decides which of them is cleared.
    if (currentViewID == GameViewID::ASCENSION && GameViewAscension::CurrentInfo())
        return GameViewAscension::SetCurrentInfo(nullptr);
    if (ui().reticule->Target()) return DoCancelSelectionHelper();
    ShowExitGame();
}

void GameController::ToggleDashboard() {
    HudBase* hud = ui().hud.Get();
    // Until the player owns this item the key does nothing, whatever state the dashboard is in.
    if (!hud || !"achievement_tut_dashboard_trigger"_item->OwnsAnyAmountOf()) return;
    // From Maximized the key leads to Minimized and then to Split, not back to Maximized. In other
    // states, such as Unloaded, it changes nothing.
    if (IsPulledOut(*hud)) {
        hud->SetState(HudState::Minimized);
    } else if (hud->GetState() == HudState::Minimized) {
        hud->SetState(HudState::Split);
    }
}

void GameController::ShowExitGame() {
    // Kept between calls, so a further press finds the panel that is already there instead of
    // stacking another on it.
    static Ref<UIDecisionPanel> open;
    if (open) return;
    open = ui().ShowDecisionPanel({.headerText = "w_exit_game",
                                   .bodyText = "w_exit_msg",
                                   .buttonParams = {{.color = Look::DISMISS, .text = "w_no", .placeInRow = true},
                                                    {.color = Look::BAD,
                                                     .text = "w_exit",
                                                     .onButtonDown = [] { application().Leave(); },
                                                     .placeInRow = true}},
                                   .showCloseButton = true,
                                   .dismissOnBackgroundTouch = true});
}

}   // namespace game
