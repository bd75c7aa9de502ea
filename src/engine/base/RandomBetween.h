#pragma once

#include "engine/base/Random.h"

namespace engine {

// A float from the game's dice, for looks and motion.
inline float RandomBetween(double least, double most) { return float(random().Range(least, most)); }

}   // namespace engine
