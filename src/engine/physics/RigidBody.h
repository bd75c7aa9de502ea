#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/physics/Contact.h"
#include "engine/scene/Component.h"

namespace engine {

// How all bodies move.
class Physics {
public:
    inline static Lasting<Vector3> gravity = Vector3(0, -9.81f, 0);
    // If true, bodies move with every fixed step, after all components have had theirs. Otherwise somebody has to call
    // Step.
    inline static Lasting<bool> isAutomatic = true;

    static void Step(float seconds);
};

// A force and an acceleration last for the next step; the other two act at once. Accelerations ignore the mass.
enum class ForceMode { Force, Acceleration, Impulse, VelocityChange };

struct BodySettings {
    float mass = 1;
    float linearDamping = 0, angularDamping = 0.05f;   // how fast the body loses speed
    bool usesGravity = true;
    bool isKinematic = false;       // the body moves only with its object, and pushes others aside
    bool isContinuous = false;      // the body never passes through something between two steps
    float maxAngularSpeed = 50;     // in radians a second
    float sleepSpeed = 0.15f;       // a body that is slower for half a second falls asleep and costs nothing
    Vector3 turnFreedom{1, 1, 1};   // 0 keeps the body from turning about that axis of the world

    bool operator==(const BodySettings&) const = default;
};

// An object that falls, tumbles and bumps into things. Its form is that of the boxes, spheres and meshes among the
// colliders on and below it, a mesh counting as its convex hull. All such colliders without a body stand fast.
//
//     coin.Add<MeshCollider>().mesh = disc;
//     coin.Add<RigidBody>().AddForce({0, 4, 0}, ForceMode::Impulse);
//
// Fields may be changed, and the object moved, at any time: the next step goes on from the new state. The same steps
// give the same result. While there is no body, physics cost nothing.
class RigidBody final : public Component, public BodySettings {
public:
    Vector3 velocity{0, 0, 0}, angularVelocity{0, 0, 0};   // in the world; units and radians a second

    // Forces, points and torques are those of the world. They wake the body.
    void AddForce(const Vector3& force, ForceMode mode = ForceMode::Force) { pushes.push_back({mode, force}); }
    void AddForceAt(const Vector3& force, const Vector3& point, ForceMode mode = ForceMode::Force) {
        pushes.push_back({.mode = mode, .force = force, .point = point});
    }
    void AddTorque(const Vector3& torque, ForceMode mode = ForceMode::Force) {
        pushes.push_back({.mode = mode, .torque = torque});
    }

    bool IsSleeping() const { return isSleeping; }
    void WakeUp() { AddForce({0, 0, 0}, ForceMode::Impulse); }

    Event<const Contact&> OnContact;   // a contact of any of the body's colliders

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class BodyWorld;
    friend class Solid;
    struct Push {
        ForceMode mode;
        Vector3 force{0, 0, 0}, torque{0, 0, 0};
        std::optional<Vector3> point{};
    };

    std::vector<Push> pushes;   // since the last step
    bool isSleeping = false;
};

}   // namespace engine
