#pragma once

#include "engine/motion/Turns.h"

// Turns what fingers do into angles of the camera.
namespace Quill::CameraLogic::CameraControllerUtil {

using engine::Euler;
using engine::LookRotation;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

// Into the nearer of two ranges, of which the first is the lower.
float BiClamp(float value, float min0, float max0, float min1, float max1);

// A vertical drag tilts, a horizontal one turns; both against the finger's way, so that the world follows it.
inline Vector2 FixInputDeltaDefault(Vector2 delta) { return {-delta.y, -delta.x}; }

// Pitch, yaw and roll after a turn. The pitch stays within two ranges, (x, y) and (z, w): above and below the horizon.
Vector3 CalculateSpinCamera(Vector2 delta, Vector3 euler, Vector4 heightRange, bool keepsRoll = false);

}   // namespace Quill::CameraLogic::CameraControllerUtil
