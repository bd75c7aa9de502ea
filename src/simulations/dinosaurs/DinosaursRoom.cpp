// The dinosaurs: their scene, and their room.

#include "core/Room.h"
#include "engine/scene/Scene.h"
#include "simulations/dinosaurs/LteController.h"
#include "simulations/rules/Dinosaurs.h"

using namespace engine;

namespace game {

namespace {

SceneObject& BuildDinosaurs(Scene& scene) {
    SceneObject& world = BuildSimulation<LteController>(scene, DinosaurTabs());
    // The side tree is added to the world that BuildSimulation returns, so it has to come second.
    AddSideTree(world);
    return world;
}

// The registration has no use for the returned world, so the lambda drops it.
const RegisterScene valley("lte_template", [](Scene& scene) { BuildDinosaurs(scene); });

// Dinosaurs::Start takes no simulation, hence the unnamed parameter.
const RegisterRoom room("dinosaurs", {.simulations = {SimulationOrigin::Dinosaurs},
                                      .start = [](Simulation&) { Dinosaurs::Start(); }});

}   // namespace

}   // namespace game
