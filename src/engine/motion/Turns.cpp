/*
 * Makes rotations from angles, axes and directions, and reads angles back. Directions pass through
 * DirectionOf first, so a way too short to point anywhere shows up as zero and ends in NO_TURN.
 */
#include "engine/motion/Turns.h"

namespace engine {

static constexpr Quaternion NO_TURN{1, 0, 0, 0};

Vector3 DirectionOf(const Vector3& way) {
    float length = glm::length(way);
    return length > 1e-5f ? way / length : Vector3(0);
}

Quaternion Euler(const Vector3& degrees) {
    Vector3 radians = glm::radians(degrees);
    // The rightmost factor turns first.
    return glm::angleAxis(radians.y, Y_AXIS) * glm::angleAxis(radians.x, X_AXIS) * glm::angleAxis(radians.z, Z_AXIS);
}

Vector3 EulerAngles(const Quaternion& rotation) {
    glm::mat3 axes = glm::mat3_cast(rotation);
    // The cosine of the turn about x. Near 0 the forward axis points straight up or down and says
    // nothing about the turn about y.
    float level = std::hypot(axes[2].x, axes[2].z);
    Vector3 radians{std::atan2(-axes[2].y, level), std::atan2(axes[2].x, axes[2].z), std::atan2(axes[0].y, axes[1].y)};
    // Looking straight up or down, turns about y and z are the same.
    if (level < 1e-4f) radians = {radians.x, std::atan2(-axes[0].z, axes[0].x), 0};
    // atan2 answers from -180 to 180 degrees; here -90 becomes 270, and 0 stays 0.
    return glm::mod(glm::degrees(radians) + 360.f, 360.f);
}

Quaternion AboutAxis(const Vector3& axis, float degrees) {
    Vector3 direction = DirectionOf(axis);
    return direction == Vector3(0) ? NO_TURN : glm::angleAxis(glm::radians(degrees), direction);
}

Quaternion LookRotation(const Vector3& direction, const Vector3& up) {
    Vector3 forward = DirectionOf(direction);
    if (forward == Vector3(0)) return NO_TURN;
    Vector3 right = DirectionOf(glm::cross(up, forward));
    // For a direction along `up`, any right will do.
    if (right == Vector3(0)) return TurnBetween(Z_AXIS, forward);
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

Quaternion TurnBetween(const Vector3& from, const Vector3& to) {
    Vector3 start = DirectionOf(from), end = DirectionOf(to);
    // The constructor needs both directions at length 1.
    return start == Vector3(0) || end == Vector3(0) ? NO_TURN : Quaternion(start, end);
}

}   // namespace engine
