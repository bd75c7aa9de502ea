#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/Lasting.h"

namespace game {

// Which simulation is running. Each simulation is a scene; its controller reports it here as soon as it is created.
class GameScene {
public:
    // The running simulation; Invalid between two scenes, and before the first.
    static SimulationOrigin Simulation() { return simulation; }
    static bool IsMainSim() { return simulation == SimulationOrigin::MainSimulation; }
    static bool IsDinosaurSim() { return simulation == SimulationOrigin::Dinosaurs; }
    static bool IsBeyond() { return simulation == SimulationOrigin::Beyond; }
    static bool IsEventScene() { return simulation == SimulationOrigin::Event; }

    // The simulation that started last: between two scenes, the one that the player has left.
    static SimulationOrigin LastSimulation() { return lastSimulation; }

    // Grows with each start and end of a simulation. Callers compare this number to see whether the data that they keep
    // is still valid.
    static int64_t StartCount() { return startCount; }

    static void SetSimulation(SimulationOrigin newSimulationOrigin);
    static void InvalidateSimulation() { SetSimulation(SimulationOrigin::Invalid); }

private:
    inline static engine::Lasting<SimulationOrigin> simulation = SimulationOrigin::Invalid;
    inline static engine::Lasting<SimulationOrigin> lastSimulation = SimulationOrigin::MainSimulation;
    inline static int64_t startCount = 0;
};

}   // namespace game
