// The hub between the simulations, and the doors that lead to it.

#include "core/BySimulation.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/GhostPortal.h"
#include "simulations/hub/Hub.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/hub/WorldSwitcherButton.h"
#include "simulations/rules/Worlds.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/NodeClicker.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UnaskedPanels.h"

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

// A player who left while the rock or the black hole was breaking hasn't heard yet what lies behind it.
void TellOfNewWorlds() {
    constexpr const char* TOPIC = "new world";
    UnaskedPanels::TakeBack(TOPIC);
    if (Calculator::isAscending) return;
    auto tell = [](SimulationOrigin world, void (*ask)()) {
        if (IsWorldOpen(world) && RankIn(world) < 1) UnaskedPanels::Open(ask, TOPIC);
    };
    tell(SimulationOrigin::Dinosaurs, UIEnterLteButton::AskToEnterLteFirstTime);
    tell(SimulationOrigin::Beyond, UIEnterLteButton::AskToEnterBeyondFirstTime);
}

const RegisterRoom doorsRoom(
    "doors", {.simulations = {SimulationOrigin::MainSimulation},
              .start = [](Simulation&) { HideTheRockStoryItemAfterUnlock(SimulationOrigin::Dinosaurs); },
              .addToScene = AddDoors,
              .firstFrame = TellOfNewWorlds});

// -- The way home on the trees of the other worlds

void AddWayHome(SceneObject& world) {
    constexpr BySimulation<Vector2> PLACE{.dinosaurs = {3.7f, -4.7f}, .beyond = {-4.8f, -4.2f}};
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    if (!tree) return;
    SceneObject& home = tree->object().AddChild("way home");
    home.SetPosition({*PLACE, 0});
    home.Add<NodeClicker>();
    ShowWhile(home, [] { return ItemInfo::GetCurrentRank() > 1 || ItemInfo::GetPrestigeRank() > 0; });
}

const RegisterRoom homeRoom("way home", {.simulations = {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond},
                                         .addToScene = AddWayHome});

}   // namespace

}   // namespace game
