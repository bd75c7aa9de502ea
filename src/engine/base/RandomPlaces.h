#pragma once

#include "engine/base/Random.h"
#include "engine/base/Vector.h"

namespace engine {

// Anywhere within a distance of 1 from the origin, each place as likely as any other.
template <class Vector>
Vector RandomWithinOne(Random& dice = random()) {
    Vector place;
    do {
        for (int axis = 0; axis < Vector::length(); ++axis) place[axis] = float(dice.Range(-1.0, 1.0));
    } while (glm::dot(place, place) > 1);
    return place;
}

inline Vector3 RandomInDisc() { return {RandomWithinOne<Vector2>(), 0}; }   // in the plane of x and y
inline Vector3 RandomInBall() { return RandomWithinOne<Vector3>(); }

}   // namespace engine
