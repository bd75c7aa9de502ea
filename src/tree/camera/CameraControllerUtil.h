#pragma once

#include "engine/motion/Turns.h"

// Turns the movement of fingers into angles of the camera.
namespace Quill::CameraLogic::CameraControllerUtil {

using engine::Euler;
using engine::LookRotation;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

// Clamps an angle that is at most one turn out of the range from 0 to 360.
float ClampAngle(float angle, float min, float max);
// Clamps a value into the nearer of two ranges. The first range is the lower one.
float BiClamp(float value, float min0, float max0, float min1, float max1);

// The pitch and yaw of a drag. The camera turns against the finger, so that the world follows the finger.
inline Vector2 FixInputDeltaDefault(Vector2 delta) { return {-delta.y, -delta.x}; }

float FixAngleDegrees(float angle);   // the same direction, from 0 to less than 360

constexpr float ZeroEulerZPolicy = 0, KeepEulerZPolicy = 1;   // how much of the roll a turn leaves

// Pitch, yaw and roll after a turn. The pitch stays within two ranges, (x, y) and (z, w): above and below the horizon.
Vector3 CalculateSpinCamera(Vector2 delta, Vector3 inputEuler, Vector4 heightRange,
                            float eulerZPolicy = ZeroEulerZPolicy);

}   // namespace Quill::CameraLogic::CameraControllerUtil
