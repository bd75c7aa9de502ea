#pragma once

#include "engine/scene/Scene.h"
#include "ui/hud/DashboardUI.h"

namespace game {

void AddSimulationScreens(engine::Scene& scene, std::span<const DashboardUI::Tab> tabs);
void AddSimulationParts(engine::SceneObject& world);

// Puts into a scene what every simulation has: screens and HUD, and the world with its controller, camera and tree
// builder. The caller adds the views to the world.
template <class Controller>
engine::SceneObject& BuildSimulation(engine::Scene& scene, std::span<const DashboardUI::Tab> tabs = {}) {
    AddSimulationScreens(scene, tabs);   // the screens come first: the controller sets them up
    engine::SceneObject& world = scene.Add("World");
    world.Add<Controller>();
    AddSimulationParts(world);
    return world;
}

}   // namespace game
