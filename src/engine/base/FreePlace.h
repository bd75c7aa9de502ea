#pragma once

#include "engine/base/Vector.h"

namespace engine {

// The nearest place that is allowed and lies in none of these areas; if there is none, the nearest that is allowed. For
// something that has a size, the areas are half of that larger on each side.
Vector2 NearestFreePlace(Vector2 wanted, const Rect& allowed, std::span<const Rect> taken);

}   // namespace engine
