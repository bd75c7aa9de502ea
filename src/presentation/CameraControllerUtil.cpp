#include "presentation/CameraControllerUtil.h"

#include "core/AngleUtil.h"

using game::AngleUtil::FixAngleDeg;

namespace Quill::CameraLogic::CameraControllerUtil {

float BiClamp(float value, float min0, float max0, float min1, float max1) {
    return value < (max0 + min1) / 2 ? std::clamp(value, min0, max0) : std::clamp(value, min1, max1);
}

Vector3 CalculateSpinCamera(Vector2 delta, Vector3 euler, Vector4 range, bool keepsRoll) {
    if (delta == Vector2(0)) return euler;
    float pitch = BiClamp(FixAngleDeg(euler.x + delta.x), range.x, range.y, range.z, range.w);
    return {FixAngleDeg(pitch), FixAngleDeg(euler.y + delta.y), keepsRoll ? euler.z : 0};
}

engine::Quaternion LookRotation(Vector3 direction, Vector3 up) {
    if (glm::dot(direction, direction) < 1e-10f) return {1, 0, 0, 0};
    Vector3 forward = glm::normalize(direction), right = glm::cross(up, forward);
    // Straight along `up` any right will do.
    if (glm::dot(right, right) < 1e-10f) right = glm::cross(Vector3(0, 0, forward.y > 0 ? -1 : 1), forward);
    right = glm::normalize(right);
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

engine::Quaternion Euler(Vector3 degrees) {
    using game::AngleUtil::RotateAboutAxisDeg;
    return RotateAboutAxisDeg({0, 1, 0}, degrees.y) * RotateAboutAxisDeg({1, 0, 0}, degrees.x) *
           RotateAboutAxisDeg({0, 0, 1}, degrees.z);
}

}   // namespace Quill::CameraLogic::CameraControllerUtil
