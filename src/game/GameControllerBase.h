#pragma once

#include "core/InitializationTracker.h"
#include "engine/scene/Component.h"
#include "items/ItemTypes.h"
#include "save/SaveSystem.h"

namespace game {

// What the controllers of all simulations share. Each simulation is a scene with one of them; it says which one runs,
// holds automatic saves back until everything stands, and leaves nothing behind when it goes.
class GameControllerBase : public engine::Component {
public:
    // The controller of the running simulation; null between two scenes.
    static GameControllerBase* Instance() { return baseInstance.Get(); }

    // What is set up through this is cleaned up with the scene, in the same order.
    Quill::Util::InitializationTracker initTracker;

    // The player leaves for another scene and may come back: the tree will stand as it does now.
    virtual void RememberTreeCamera() {}

    // Derived types that override these two call them, first in OnCreate and last in OnDestroy.
    void OnCreate() override;
    void OnDestroy() override;

protected:
    explicit GameControllerBase(SimulationOrigin simulation) : simulation(simulation) {}

    // Everything stands: saves may be made again. Only the first call counts.
    void StartBase();

private:
    inline static engine::Ref<GameControllerBase> baseInstance;

    SimulationOrigin simulation;
    AutoSavePause autoSavePause;
    bool bNeedStartBaseOnce = true;
};

}   // namespace game
