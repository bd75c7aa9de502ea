#include "tree/views/GameViewEarth.h"

#include "core/GameController.h"
#include "items/ItemLiterals.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

GameViewEarth::GameViewEarth() {
    viewID = GameViewID::EARTH;
    camMovement = CamMovement::Spin;
    dragSensitivity = 0.12f;
    slowdownSpeed = 2;
    camDistance = 38;
    fov = 40;
    SetFovLimits(24, 60);
    bloomStrength = 0.6f;
}

// The camera fits what the player looks at into the window again when the window's shape has changed, or the panel has
// come or gone.
void GameViewEarth::OnCreate() {
    UIManager::OnResolutionChanged.Connect(this, [this](GameOrientation) { FitIntoWindow(); });
    HudBase::OnStateChanged.Connect(this, [this](HudState) {
        if (UIManager::Orientation() != GameOrientation::Portrait) return;
        fitting = CallLater(*this, 0.5_s, [this] { FitIntoWindow(); }).InRealTime();
    });
}

void GameViewEarth::FitIntoWindow() {
    CameraHandler* camera = GameController::camHandler.Get();
    if (!IsActive() || !camera) return;
    MakeRoomForHud();
    camera->lensShiftOffset = -lensShift;
    CameraHandlerTarget* seen = camera->focusCHT ? camera->focusCHT.Get() : ResolveCHT(object());
    if (seen) camera->MoveCamDistance(seen->FittingDistance(), 0.3f);
}

// Once something goes round the planet, the banks and bars at the left edge of a wide window would cover it.
void GameViewEarth::MakeRoomForHud() {
    constexpr float ASIDE = 80.f / 1280;
    bool isWide = UIManager::Orientation() == GameOrientation::Landscape;
    lensShift.x = isWide && "achievement_moon"_item->OwnsAnyAmountOf() ? ASIDE : 0;
}

// When the player comes back, the camera arrives from a little further out.
void GameViewEarth::Load(ItemInfo* info) {
    CameraHandlerTarget* seen = savedCHT ? savedCHT.Get() : ResolveCHT(object());
    if (seen) camDistance = seen->FittingDistance();
    MakeRoomForHud();
    GameView::Load(info);
    CameraHandler& camera = *GameController::camHandler;
    float there = camera.CamDistance();
    camera.SetCamDistance(there * 1.25f);
    camera.MoveCamDistance(there, 1.1f);
}

void GameViewEarth::SetStartRotation() {
    rotation = Vector3(0);
    GameView::SetStartRotation();
}

}   // namespace game
