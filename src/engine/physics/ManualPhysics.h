#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

// While this component is on, it steps all bodies in place of the fixed step, with a gravity of its own, and raises
// events before each step and after the last one.
class ManualPhysics final : public Component {
public:
    float customDeltaTime = 0.02f;   // with 0, nothing moves
    Vector3 customGravity{0, -9.8f, 0};
    float timer = 0;   // the time of past frames that no step has used yet

    Event<> beforeSimulation;          // before each step
    inline static Event<> onPhysics;   // after the steps of a frame, also if there were none

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    Vector3 gravityBefore{0};
};

}   // namespace engine
