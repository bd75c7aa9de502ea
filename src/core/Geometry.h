#pragma once

#include "engine/motion/Turns.h"

// Angles and rotations. They are in degrees unless a name says otherwise.
namespace game::AngleUtil {

using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

inline constexpr float TwoPi = 6.2831855f, HalfPi = 1.5707964f;
inline constexpr float RADIANS_PER_DEGREE = 0.017453292f, DEGREES_PER_RADIAN = 57.29578f;

// An angle brought into one turn: at least 0, and less than 2π or 360.
float FixAngleRad(float radians);
float FixAngleDeg(float degrees);

// A positive angle about up turns forward towards right.
inline Quaternion RotateAboutAxisDeg(Vector3 axis, float degrees) { return engine::AboutAxis(axis, degrees); }
inline Quaternion RotateAboutAxisRad(Vector3 axis, float radians) {
    return RotateAboutAxisDeg(axis, radians * DEGREES_PER_RADIAN);
}
inline Vector3 RotateVectorAboutAxisDeg(Vector3 input, Vector3 axis, float degrees) {
    return RotateAboutAxisDeg(axis, degrees) * input;
}

// Three turns, each by its number of degrees about its axis: 0 is x, 1 is y, 2 is z. `order` names the turns from the
// outermost, so each is about an axis that those before it have turned.
Quaternion AdvancedEuler(Vector3 degrees, std::array<unsigned, 3> axes, std::array<unsigned, 3> order);
// Turns about z by `degrees.x`, then about the new x by `degrees.y`, then about the new z by `degrees.z`.
inline Quaternion EulerZXZ(Vector3 degrees) { return AdvancedEuler(degrees, {2, 0, 2}, {0, 1, 2}); }

// A direction by its angle in the plane, from +x towards +z, and its angle above that plane.
Vector3 SphericalCoordsRad(float theta, float phi);
inline Vector3 SphericalCoordsDeg(float theta, float phi) {
    return SphericalCoordsRad(theta * RADIANS_PER_DEGREE, phi * RADIANS_PER_DEGREE);
}
inline Vector2 CircleCoordsRad(float theta) { return {std::cos(theta), std::sin(theta)}; }
inline Vector2 CircleCoordsDeg(float theta) { return CircleCoordsRad(theta * RADIANS_PER_DEGREE); }
inline Vector3 Vec2ToXZ(Vector2 xz) { return {xz.x, 0, xz.y}; }

// The transformed direction, of length 1; zero if the matrix leaves no length.
Vector3 TransformDirection(const engine::Matrix& matrix, Vector3 direction);

// --- Called by nobody today

inline Vector3 RotateVectorAboutAxisRad(Vector3 input, Vector3 axis, float radians) {
    return RotateAboutAxisRad(axis, radians) * input;
}
inline Quaternion ComposeQuat(Quaternion parent, Quaternion child) { return parent * child; }
inline Vector3 Vector3PerComponentMult(Vector3 lhs, Vector3 rhs) { return lhs * rhs; }

}   // namespace game::AngleUtil

namespace game::VectorUtility {

using engine::Vector2;
using engine::Vector3;

// Stands for "no position".
inline const Vector3 NaNVector{std::numeric_limits<float>::quiet_NaN()};
inline bool IsNaN(Vector3 v) { return std::isnan(v.x) || std::isnan(v.y) || std::isnan(v.z); }

Vector3 GetMeanVector(std::span<const Vector3> vectors);   // zero without vectors

// Where a direction points, seen from above: 0 is +z, 90 is +x; 0 if it points nowhere.
float VectorToAngle(Vector3 direction);

inline Vector2 Min(Vector2 a, Vector2 b) { return glm::min(a, b); }
inline Vector2 Max(Vector2 a, Vector2 b) { return glm::max(a, b); }
inline Vector2 Min(Vector2 v, float most) { return glm::min(v, most); }
inline Vector2 Max(Vector2 v, float least) { return glm::max(v, least); }

}   // namespace game::VectorUtility

namespace Quill::VectorUtil {

using engine::Vector2;
using engine::Vector3;

inline Vector2 Clamp(Vector2 value, Vector2 least, Vector2 most) { return glm::clamp(value, least, most); }
Vector3 Lerp3(Vector3 from, Vector3 to, Vector3 perComponentU);

// Euler angles on their way from one to another: the first function tells how far each has to turn, the second where
// each is after a part of the way. Angles whose mask is 0 stay. LerpEulerTerm... do the same for a single angle.
float LerpEulerTermFindTotalChange(float from, float to);
float LerpEulerTermUsingTC(float from, float totalChange, float mask, float u);
Vector3 Lerp3EulerPrepareTC(Vector3 from, Vector3 to);
Vector3 Lerp3EulerUsingTC(Vector3 from, Vector3 totalChange, Vector3 mask, float u);

// --- Called by nobody today

inline Vector3 SwizzleYXZ(Vector3 v) { return {v.y, v.x, v.z}; }
inline Vector3 MultPerComponent(Vector3 lhs, Vector3 rhs) { return lhs * rhs; }

}   // namespace Quill::VectorUtil
