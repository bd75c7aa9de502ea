#include "engine/physics/ManualPhysics.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/physics/RigidBody.h"

namespace engine {

void ManualPhysics::OnEnable() {
    gravityBefore = Physics::gravity;
    Physics::isAutomatic = false;
}

void ManualPhysics::OnFrame() {
    if (Physics::isAutomatic) return LogWarning("autosim turned on");
    Physics::gravity = customGravity;
    timer += float(clocks().DeltaTime());
    while (customDeltaTime > 0 && timer >= customDeltaTime) {
        timer -= customDeltaTime;
        beforeSimulation.Raise();
        Physics::Step(customDeltaTime);
    }
    onPhysics.Raise();
}

// Without this, the next geode that the player opens would hang in the air.
void ManualPhysics::OnDisable() {
    Physics::gravity = gravityBefore;
    Physics::isAutomatic = true;
}

}   // namespace engine
