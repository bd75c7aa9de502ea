#include "core/GameScene.h"

namespace game {

void GameScene::SetSimulation(SimulationOrigin newSimulationOrigin) {
    ++startCount;
    simulation = newSimulationOrigin;
    if (simulation != SimulationOrigin::Invalid) lastSimulation = simulation;
}

}   // namespace game
