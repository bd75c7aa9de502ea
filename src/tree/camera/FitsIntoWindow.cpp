#include "tree/camera/FitsIntoWindow.h"

#include "core/GameController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

void FitsIntoWindow::OnCreate() {
    // The room that the HUD leaves is known once that has its new places.
    auto fitSoon = [this] { fitting = CallLater(*this, 0.5_s, [this] { Fit(); }).InRealTime(); };
    UIManager::OnResolutionChanged.Connect(this, [fitSoon](GameOrientation) { fitSoon(); });
    auto isPanelOut = [] { return ui().hud && ui().hud->GetState() > HudState::Minimized; };
    HudBase::OnStateChanged.Connect(this, [fitSoon, isPanelOut, wasOut = isPanelOut()](HudState state) mutable {
        if (state == HudState::Unloaded) return;   // a show has the camera, and leaves it where it wants
        if (std::exchange(wasOut, isPanelOut()) != wasOut) fitSoon();
    });
}

void FitsIntoWindow::Fit() const {
    const HudBase* hud = ui().hud.Get();
    CameraHandler* camera = GameController::camHandler.Get();
    // While the HUD is away, a show has the camera.
    if (!IsActive() || !camera || !camera->focusCHT || !hud || hud->GetState() == HudState::Unloaded) return;
    camera->MoveCamDistance(camera->focusCHT->FittingDistance(), 0.3f);
}

}   // namespace game
