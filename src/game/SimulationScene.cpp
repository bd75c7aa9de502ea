#include "game/SimulationScene.h"

#include "game/WelcomeBack.h"
#include "tree/camera/CameraHandler.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/TreeBuilder.h"
#include "tree/views/ViewportNavUI.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

void AddSimulationScreens(Scene& scene, std::span<const DashboardUI::Tab> tabs) {
    UIManager& screens = BuildUI(scene);
    Hud& hud = BuildHud(screens.hudCanvasGroup->object(), tabs);
    screens.hud = hud;
    hud.views->Add<ViewportNavUI>();
}

void AddSimulationParts(SceneObject& world) {
    world.Add<TreeBuilder>();
    world.Add<WelcomeBack>();
    CameraHandler::AddTo(world);
}

}   // namespace game
