/*
 * Lays a gradient, dark above and clear below, along the top edge and slides it in or out. Build
 * parks it one height above the edge, out of sight. From OnStart on, a change of view or of the
 * HUD's state runs Refresh, which decides afresh whether it is wanted.
 */
#include "ui/hud/UITopGradHide.h"

#include "core/GameController.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

constexpr float HEIGHT = 110;

UITopGradHide& UITopGradHide::Build(SceneObject& parent) {
    Image& dusk = AddRect(parent, "dusk")
                      .SetAnchors(TOP_LEFT, TOP_RIGHT)
                      .SetPivot(TOP)
                      .SetAnchoredPosition({0, HEIGHT})
                      .SetSizeDelta({0, HEIGHT})
                      .object()
                      .Add<Image>();
    dusk.SetStyle({.top = Look::NIGHT.WithAlpha(0.75f), .bottom = Look::NIGHT.WithAlpha(0)});
    dusk.takesPointer = false;
    return dusk.object().Add<UITopGradHide>();
}

void UITopGradHide::OnStart() {
    GameController::OnViewChange.Connect(this, [this](GameViewID) { Refresh(); });
    HudBase::OnStateChanged.Connect(this, [this](HudState) { Refresh(); });
    Refresh();
}

void UITopGradHide::Refresh() {
    GameViewID view = GameController::currentViewID;
    bool hasHud = ui().hud && ui().hud->GetState() != HudState::Unloaded;
    bool isWanted = view != GameViewID::INTRO && (hasHud || view == GameViewID::ASCENSION);
    // Stores the new answer while comparing it with the old, so a signal that changes nothing
    // doesn't restart the slide. The initial false matches the parked position.
    if (std::exchange(isLoaded, isWanted) == isWanted) return;
    sliding = MoveAnchoredYTo(RectOf(object()), isWanted ? 0 : HEIGHT, 0.15_s).Ease(OutExpo).InRealTime();
}

}   // namespace game
