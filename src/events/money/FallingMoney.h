#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"

namespace engine {
class Collider;
class RigidBody;
}   // namespace engine

namespace game {

// A shell, a coin, a bundle of notes or a card that lies about in the money room. A tap sends it flying.
class PhysicsMoney final : public engine::Component, public engine::PointerClickHandler {
public:
    static constexpr float MASS = 10;
    static constexpr double maxAngularVel = 50, minTapForce = 4000, maxTapForce = 6000;

    // The money's collider is the box around the figure; round money has a smaller box.
    static PhysicsMoney& Add(engine::SceneObject& parent, std::string_view figure, bool isRound);

    size_t spawnerIdx = 0;   // the number of the machine that the money belongs to

    // Pushes the money, with a spark, after the physics steps of this frame. Money that sleeps comes back.
    void ApplyForce(const engine::Vector3& newForce);
    void Sleep();                                                                      // hides the money
    void Place(const engine::Vector3& position, const engine::Quaternion& rotation);   // a place in the world, at rest

    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void OnPhysics();

    engine::RigidBody* rb = nullptr;
    engine::Collider* col = nullptr;
    engine::Tween landing;
    engine::Vector3 force{0};
    engine::ScopedConnection waiting;
};

// A trigger that notices the money that enters it.
class MoneyZone : public engine::Component {
public:
    void OnCreate() override;

private:
    virtual void Take(PhysicsMoney& money) = 0;   // called for money that has entered the zone
};

// Below a vault's doors: what falls through them sleeps.
class MoneyCapturer final : public MoneyZone {
    void Take(PhysicsMoney& money) override { money.Sleep(); }
};

// The floor. Money that has missed its machine lands here, and falls into the machine once more from above.
class MoneyTeleporter final : public MoneyZone {
public:
    std::vector<engine::Ref<engine::SceneObject>> spawnPoints;   // one for each machine

private:
    void Take(PhysicsMoney& money) override;
};

}   // namespace game
