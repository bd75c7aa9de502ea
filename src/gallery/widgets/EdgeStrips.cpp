/*
 * Slides strips in from the screen's edge and out again. Changes of the view and of the HUD state
 * both end in Refresh, where each strip decides from the two whether it is wanted, and Slide
 * carries that out.
 */
#include "gallery/widgets/EdgeStrips.h"

#include "core/BySimulation.h"
#include "core/GameController.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

static bool IsIn(GameViewID view) { return GameController::currentViewID == view; }

void EdgeStrip::OnStart() {
    // The signal reports only changes, so the present state is read here.
    if (GameController::UI && GameController::UI->hud) hudState = GameController::UI->hud->GetState();
    GameController::OnViewChange.Connect(this, [this](GameViewID) { Refresh(); });
    HudBase::OnStateChanged.Connect(this, [this](HudState state) {
        hudState = state;
        Refresh();
    });
    // The strip is put outside first, so that Refresh has a known place to slide from.
    UnloadImmediate();
    Refresh();
}

Vector2 EdgeStrip::Place(bool isShown) const {
    Vector2 place = RectOf(object()).AnchoredPosition();
    // Only the coordinate along `axis` changes.
    place[axis] = isShown ? 0 : -DEPTH;
    return place;
}

void EdgeStrip::Slide(bool isWanted) {
    // Refresh often repeats the same wish, which must not restart a running slide.
    if (std::exchange(isLoaded, isWanted) == isWanted) return;
    sliding = MoveAnchoredTo(RectOf(object()), Place(isWanted), 0.15_s).Ease(OutExpo).InRealTime();
}

void EdgeStrip::UnloadImmediate() {
    isLoaded = false;
    // A slide still running would move the strip away from the place set next.
    sliding.Cancel();
    RectOf(object()).SetAnchoredPosition(Place(false));
}

Color BottomEdgeStrip::ResolveColor() {
    constexpr BySimulation<float> GREY{.main = 0.08f, .dinosaurs = 0.15f, .beyond = 0.05f};
    if (IsIn(GameViewID::ASCENSION)) return {0.8298f, 0.8757f, 0.902f, 1};   // only the main simulation has this view
    return {*GREY, *GREY, *GREY, 1};
}

void BottomEdgeStrip::Refresh() {
    if (auto* image = Get<Image>()) image->SetColor(ResolveColor());
    if (IsIn(GameViewID::INTRO)) return UnloadImmediate();
    Slide(hudState != HudState::Unloaded || IsIn(GameViewID::ASCENSION));
}

void LeftEdgeStrip::Refresh() {
    Slide(!IsIn(GameViewID::INTRO) && (hudState == HudState::Minimized || hudState == HudState::Split));
}

}   // namespace game
