// The hub between the simulations, and the doors that lead to it.

#include "core/Room.h"
#include "simulations/hub/GhostPortal.h"
#include "simulations/hub/Hub.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/hub/WorldSwitcherButton.h"
#include "simulations/rules/Worlds.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

namespace {

void OpenHubAt(GhostPortal::PortalKey key) {
    using enum GhostPortal::PortalKey;
    if (key == Dino) UI_Bubble_Select::Choose(SimulationOrigin::Dinosaurs);
    else if (key == Beyond) UI_Bubble_Select::Choose(SimulationOrigin::Beyond);
    else if (key == Events) UI_Bubble_Select::Choose(SimulationOrigin::Event);
    else UI_Bubble_Select::Show();
}

const RegisterRoom hubRoom("hub", {.addToScene =
                                       [](SceneObject& world) { GhostPortal::OnHubWanted.Connect(&world, OpenHubAt); },
                                   .addToHud = [](Hud& hud) { WorldSwitcherButton::AddTo(*hud.views); }});

// -- The doors on the tree of the main simulation

void AddDoors(SceneObject& world) {
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    if (!tree) return;
    AddDinoRock(tree->object());
    AddGhostPortals(tree->object());
}

const RegisterRoom doorsRoom(
    "doors", {.simulations = {SimulationOrigin::MainSimulation},
              .start = [](Simulation&) { HideTheRockStoryItemAfterUnlock(SimulationOrigin::Dinosaurs); },
              .addToScene = AddDoors});

}   // namespace

}   // namespace game
