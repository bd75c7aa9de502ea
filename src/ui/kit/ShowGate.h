#pragma once

#include "engine/scene/Component.h"

namespace game {

enum class GameViewID : int;
enum class SimulationOrigin : int;

// Says whether something shall be shown now. Gates that several scenes share have a name in the table of ShowGate.cpp;
// other gates are made where they are needed.
using Gate = std::function<bool()>;

namespace Gates {

Gate Named(std::string_view name);   // a name that isn't in the table is reported, and gives an open gate

Gate Owned(std::string id, double atLeast = 1);
Gate OwnedExactly(std::string id, double amount);   // closes again when the player owns more
Gate Unlocked(std::string id);
Gate BarStands(std::string id);   // open while the progress bar isn't running
Gate InViews(std::vector<GameViewID> views);
Gate InSimulations(std::vector<SimulationOrigin> simulations);
// Opens with an achievement or, unless `ignorePrestige`, with the first reboot.
Gate TechUnlocked(std::string achievement, bool ignorePrestige = false);
Gate InTheWorld(Gate gate);     // closed on the title, and between two worlds
Gate BeyondRank(int atLeast);   // this gate is also open outside the Beyond
Gate Not(Gate gate);
Gate Any(Gate first, Gate second);
Gate All(Gate first, Gate second);

}   // namespace Gates

// Shows an object while its gate is open. The component looks at once, and then at every fixed step. It stands on the
// object's parent, since hidden objects take no steps.
class ShowGate final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> target;
    Gate gate;

    void OnCreate() override { OnFixedStep(); }
    void OnFixedStep() override;
};

void ShowWhile(engine::SceneObject& object, Gate gate);
void ShowWhile(engine::SceneObject& object, std::string_view namedGate);

}   // namespace game
