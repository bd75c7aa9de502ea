#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace engine {

class Collider;

// Two colliders touch, or one is inside a trigger. A contact is told after the step in which it begins, after each
// further step while something moves, and when it ends.
struct Contact {
    enum class Phase { Begin, Stay, End };

    Phase phase = Phase::Begin;
    Ref<Collider> own, other;                  // at the end, the other may be gone
    bool isTrigger = false;                    // one of the two colliders is a trigger
    Vector3 point{0, 0, 0}, normal{0, 0, 0};   // the normal points away from the other collider
    Vector3 relativeVelocity{0, 0, 0};         // the velocity of the other collider before the two met
};

}   // namespace engine
