#pragma once

#include "engine/physics/Contact.h"

namespace engine {

class RigidBody;
class Solid;

// The bodies and all that they can meet, as Bullet simulates them. The world mirrors the scene before each step, moves
// the bodies' objects after it, and then tells who has touched whom.
class BodyWorld {
public:
    BodyWorld();
    ~BodyWorld();

    void Step(std::span<RigidBody* const> bodies, float seconds);

private:
    struct Bullet;

    void Mirror(std::span<RigidBody* const> bodies);
    void FindContacts();
    void TellContacts();
    static void Tell(const Contact& contact);

    std::unique_ptr<Bullet> bullet;
    std::vector<std::unique_ptr<Solid>> solids;
    std::optional<uint64_t> mirroredChanges;   // Collider::Changes() when the colliders were last mirrored
    std::vector<Contact> touching, touched;    // in this step and the one before; only those that somebody listens to
};

}   // namespace engine
