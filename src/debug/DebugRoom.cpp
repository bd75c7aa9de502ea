#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/Room.h"
#include "debug/menu/DebugGates.h"
#include "debug/menu/DebugMenu.h"
#include "debug/rules/DebugController.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

namespace {

void AddToScene(SceneObject& world) {
    DebugController::Clean();
    world.Add<DebugMenu>();
    if (!Constants::IsProduction()) ui().hudCanvasGroup->object().Add<HideHUD>();
}

void FirstFrame() {
    if (GameScene::IsMainSim()) DebugController::CheckDebug();
}

const RegisterRoom room("debug", {.addToScene = AddToScene, .firstFrame = FirstFrame});

const DebugGroup rows(DebugPage::Tools, "Debug mode", []() -> DebugGroup::Rows {
    return {DebugRow::Switch(
                "Debug objects", [] { return *DebugController::debugActive; }, DebugController::ToggleDebugObjects),
            DebugRow::Button("Turn off debug", DebugController::TurnOffDebug)};
});

}   // namespace

}   // namespace game
