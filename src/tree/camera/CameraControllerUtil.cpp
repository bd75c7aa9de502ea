#include "tree/camera/CameraControllerUtil.h"

#include "core/Geometry.h"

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

}   // namespace Quill::CameraLogic::CameraControllerUtil
