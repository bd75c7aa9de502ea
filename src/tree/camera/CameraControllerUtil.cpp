/*
 * Holds the arithmetic for turning a camera by angles in degrees, with a pitch that must stay in
 * one of two ranges.
 */
#include "tree/camera/CameraControllerUtil.h"

#include "core/Geometry.h"
#include "engine/base/Log.h"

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
    // Between the ranges, the middle of the gap decides. With 0 to 80 and 280 to 360 the middle is
    // 180, so 100 becomes 80 and 200 becomes 280.
    return value < (max0 + min1) / 2 ? std::clamp(value, min0, max0) : std::clamp(value, min1, max1);
}

float FixAngleDegrees(float angle) { return game::AngleUtil::FixAngleDeg(angle); }

Vector3 CalculateSpinCamera(Vector2 delta, Vector3 euler, Vector4 range, float eulerZPolicy) {
    // Without movement the angles come back untouched, so neither the clamp nor the policy for the
    // roll applies.
    if (delta == Vector2(0)) return euler;
    float pitch = BiClamp(FixAngleDegrees(euler.x + delta.x), range.x, range.y, range.z, range.w);
    return {FixAngleDegrees(pitch), FixAngleDegrees(euler.y + delta.y), euler.z * std::clamp(eulerZPolicy, 0.f, 1.f)};
}

}   // namespace Quill::CameraLogic::CameraControllerUtil
