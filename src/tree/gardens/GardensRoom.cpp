#include "core/Room.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/SceneObject.h"
#include "tree/camera/CameraReticule.h"
#include "tree/gardens/building/GardenBuilder.h"
#include "tree/gardens/buttons/CivOverlay.h"
#include "tree/gardens/buttons/MapMode.h"
#include "tree/hud/Hud.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "tree/views/GameViewEarth.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

namespace {

// Keys and the wheel move the camera without any press, so they are held back while the player's input is blocked.
void HoldCamera(bool hasHands) {
    static Lasting<Lock::Hold> hold;
    *hold = hasHands ? nullptr : GameView::disableCamMovement.Take();
}

void AddToScreen(UIManager& screen) {
    UIManager::OnInputSet.Connect(&screen, HoldCamera);
    screen.reticule = AddRect(*screen.belowHud, "reticule").object().Add<CameraReticule>();
    screen.reticule->object().Add<HudUnloader>();
    screen.reticule->Hide();
}

// The gardens themselves are loaded by the GardenLoader, or with the scenes of the other simulations.
void AddToScene(SceneObject& world) {
    if (auto* earth = world.GetInChildren<GameViewEarth>(Inactive::Include))
        FurnishFromFile(earth->object(), "earth.txt");
}

void AddToHud(Hud& hud) {
    if (GameScene::IsMainSim()) {
        CivOverlayController::AddTo(ui().hudCanvasGroup->object());
        UIBtnMapMode::AddTo(*hud.tools);
    }
    PhotoManager::AddTo(hud);
}

const RegisterRoom room("gardens", {.addToScreen = AddToScreen, .addToScene = AddToScene, .addToHud = AddToHud});

}   // namespace

}   // namespace game
