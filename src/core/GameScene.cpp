#include "core/GameScene.h"

#include "automation/rules/AutomationManager.h"

namespace game {

void GameScene::SetSimulation(SimulationOrigin newSimulationOrigin) {
    ++startCount;
    simulation = newSimulationOrigin;
    if (simulation != SimulationOrigin::Invalid) lastSimulation = simulation;
    // Nanobots buy by themselves in the main simulation only.
    if (!IsMainSim()) AutomationManager::isAutomationBuyModeOn = false;
}

}   // namespace game
