#pragma once

#include "engine/base/Random.h"

namespace engine {

// For looks and motion, which count in floats.
inline float RandomBetween(double least, double most) { return float(random().Range(least, most)); }

}   // namespace engine
