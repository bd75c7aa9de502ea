#pragma once

#include "engine/figures/FigureData.h"

namespace engine {

struct Sprite;

// The mask of a sprite as a thick token with a soft edge, in the colour of its ink: about a unit high, upright on the
// ground and read from the front.
FigureData ExtrudeIcon(const Sprite& sprite);

}   // namespace engine
