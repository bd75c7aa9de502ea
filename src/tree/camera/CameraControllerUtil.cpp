#include "tree/camera/CameraControllerUtil.h"

#include "core/Geometry.h"
#include "engine/base/Log.h"

using game::AngleUtil::FixAngleDeg;

namespace Quill::CameraLogic::CameraControllerUtil {

float ClampAngle(float angle, float min, float max) {
    if (angle < 0) angle += 360;
    if (angle > 360) angle -= 360;
    return std::clamp(angle, min, max);
}

float BiClamp(float value, float min0, float max0, float min1, float max1) {
    if (max0 > min1) engine::LogError("BiClamp: max0 > min1 - ranges overlap");
    bool isWithin = (value >= min0 && value <= max0) || (value >= min1 && value <= max1);
    if (isWithin) return value;
    return value < (max0 + min1) / 2 ? std::clamp(value, min0, max0) : std::clamp(value, min1, max1);
}

Vector3 CalculateSpinCamera(Vector2 delta, Vector3 euler, Vector4 range, bool keepsRoll) {
    if (delta == Vector2(0)) return euler;
    float pitch = BiClamp(FixAngleDeg(euler.x + delta.x), range.x, range.y, range.z, range.w);
    return {FixAngleDeg(pitch), FixAngleDeg(euler.y + delta.y), keepsRoll ? euler.z : 0};
}

}   // namespace Quill::CameraLogic::CameraControllerUtil
