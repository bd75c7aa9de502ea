#include "core/Room.h"
#include "engine/scene/SceneObject.h"
#include "story/photo/PhotoManager.h"
#include "tree/gardens/building/GardenBuilder.h"
#include "tree/gardens/buttons/CivOverlay.h"
#include "tree/gardens/buttons/MapMode.h"
#include "tree/views/GameViewEarth.h"
#include "ui/hud/Hud.h"

using namespace engine;

namespace game {

namespace {

// The gardens themselves come in through the GardenLoader, or with the scenes of the other simulations.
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

const RegisterRoom room("gardens", {.addToScene = AddToScene, .addToHud = AddToHud});

}   // namespace

}   // namespace game
