#pragma once

#include "core/DVector3.h"

namespace Tarn::Util::MathUtil {

using engine::Quaternion;

// Equal to one part in a million.
inline bool Approximately(double a, double b) {
    return std::abs(b - a) <
           std::max(1e-6 * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<double>::denorm_min());
}

// The part of `duration` that has passed; without a duration, all of it.
inline double DurationFraction(double elapsed, double duration) {
    return duration == 0 ? 1 : ::Quill::Util::Mathd::Clamp01(elapsed / duration);
}
inline double DurationLerp(double elapsed, double duration, double start, double end) {
    return start + (end - start) * DurationFraction(elapsed, duration);
}

// A rotation and its negative are the same rotation.
inline bool IsQuaternionNearEqual(Quaternion a, Quaternion b, float nearThreshold) {
    return std::abs(glm::dot(a, b)) > 0.999999f - nearThreshold;
}
inline bool IsQuaternionIdentity(Quaternion q, float threshold) {
    return IsQuaternionNearEqual(q, Quaternion(1, 0, 0, 0), threshold);
}

// --- Called by nobody today

inline bool IsNearEqual(double a, double b) { return std::abs(a - b) < 1e-6; }
inline Quaternion DurationSlerp(double elapsed, double duration, Quaternion start, Quaternion end) {
    return glm::slerp(start, end, float(DurationFraction(elapsed, duration)));
}

}   // namespace Tarn::Util::MathUtil
