#pragma once

#include "core/BigNumber.h"

// For values that grow with a count, but not without end.
namespace game {

inline constexpr double DefaultScaleDownFactor = 500;

// An input up to the scale is the answer. Above it, the answer is at most 1.4 higher than the scale, and falls back to
// it.
inline BigNumber ScaleDownFunction(BigNumber input, BigNumber scale = DefaultScaleDownFactor) {
    if (!(input > scale)) return input;
    BigNumber above = input - scale;
    double log = Log(above);
    return scale + above / Pow(BigNumber(1 + log), log);
}

// A number of a higher power of ten than this becomes that power.
inline BigNumber CheckOOM(BigNumber num, double maxOOM) {
    return std::floor(Log10(num)) > maxOOM ? Pow(BigNumber(10), maxOOM) : num;
}

}   // namespace game
