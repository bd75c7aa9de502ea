/*
 * Keeps the list of enabled bodies and steps them in one BodyWorld, on the fixed step or when
 * Physics::Step is called. A body that finds no driver makes one. The driver drops the world and
 * switches itself off at the first step without bodies.
 */
#include "engine/physics/RigidBody.h"

#include "engine/base/Clocks.h"
#include "engine/physics/BodyWorld.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Owns the world of bodies and steps it, for as long as there is a body.
class PhysicsDriver final : public Component {
public:
    static constexpr int ORDER = 1000;

    std::vector<RigidBody*> bodies;

    void Step(float seconds) {
        if (bodies.empty()) return simulation.reset(), SetEnabled(false);
        if (!simulation) simulation = std::make_unique<BodyWorld>();
        simulation->Step(bodies, seconds);
    }
    void OnFixedStep() override {
        // An empty list gets through even in manual mode, so that Step can clean up when nobody
        // calls it.
        if (Physics::isAutomatic || bodies.empty()) Step(float(Clocks::FIXED_STEP));
    }

private:
    std::unique_ptr<BodyWorld> simulation;
};

Ref<PhysicsDriver> driver;

}   // namespace

void Physics::Step(float seconds) {
    if (driver && seconds > 0) driver->Step(seconds);
}

void RigidBody::OnEnable() {
    if (!driver) driver = world().Persistent().Add("physics").Add<PhysicsDriver>();
    driver->SetEnabled(true);
    driver->bodies.push_back(this);
    Collider::MarkChanged();
}

void RigidBody::OnDisable() {
    if (driver) std::erase(driver->bodies, this);
    pushes.clear();
    Collider::MarkChanged();
}

}   // namespace engine
