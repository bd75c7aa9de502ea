// The hub between the simulations, and the doors that lead to it.

#include "core/GameScene.h"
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

void StartHub(Simulation&) {
    if (GameScene::IsMainSim()) HideTheRockStoryItemAfterUnlock(SimulationOrigin::Dinosaurs);
}

void AddHubToScene(SceneObject& world) {
    GhostPortal::OnHubWanted.Connect(&world, OpenHubAt);
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    if (!tree || !GameScene::IsMainSim()) return;
    AddDinoRock(tree->object());
    AddGhostPortals(tree->object());
}

const RegisterRoom hubRoom("hub", {.start = StartHub, .addToScene = AddHubToScene, .addToHud = [](Hud& hud) {
                                       WorldSwitcherButton::AddTo(*hud.views);
                                   }});

}   // namespace

}   // namespace game
