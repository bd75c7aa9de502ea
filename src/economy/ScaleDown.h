#pragma once

#include "core/BigNumber.h"

// Keep what grows with a count from growing without end.
namespace game {

inline constexpr double DefaultScaleDownFactor = 500;

// Up to the scale the input stays. Above it the answer is never more than 1.4 higher, and falls back towards it.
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
