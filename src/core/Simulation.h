#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
}

namespace game {

// One simulation while it runs: its items, the player's save, the economy and the rules of all rooms. It needs no
// screen; a controller adds that. The simulation is moved on by frames or by EconomyLoop::Advance.
class Simulation final : public engine::Mortal {
public:
    // Ends the running simulation and starts another. `event` names the tree of a limited-time event.
    static Simulation& Start(SimulationOrigin origin, const std::string& event = "");
    // Ends the running simulation without saving, and removes its items.
    static void End();
    static Simulation* Running();   // null between two simulations

private:
    Simulation() = default;
    void Step(double seconds);

    engine::Ref<engine::SceneObject> autoSaver;
    double partOfSecond = 0;
};

}   // namespace game
