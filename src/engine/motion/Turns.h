#pragma once

#include "engine/base/Vector.h"

namespace engine {

constexpr Vector3 X_AXIS{1, 0, 0}, Y_AXIS{0, 1, 0}, Z_AXIS{0, 0, 1};   // right, up and forward

// Of length 1; zero for what is too short to point anywhere.
Vector3 DirectionOf(const Vector3& way);

// Angles in degrees as a rotation: first about z, then about x, then about y.
Quaternion Euler(const Vector3& degrees);
Vector3 EulerAngles(const Quaternion& rotation);   // undoes Euler; each angle is from 0 to 360

Quaternion AboutAxis(const Vector3& axis, float degrees);   // no turn if the axis is zero
// Turns the z axis into `direction`, and the y axis as near to `up` as it can. No turn if the direction is zero.
Quaternion LookRotation(const Vector3& direction, const Vector3& up = Y_AXIS);
Quaternion TurnBetween(const Vector3& from, const Vector3& to);   // the shortest turn

}   // namespace engine
