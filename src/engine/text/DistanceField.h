#pragma once

#include "engine/text/FontFace.h"

namespace engine {

// How far the edge of a shape is from each pixel of a picture: 128 on the edge, 255 at `depth` pixels inside, 0 at
// `depth` pixels outside. Rows run from top to bottom, the edges are measured in pixels from the lower left corner. The
// area that the edges wind around is the inside.
std::vector<uint8_t> DistanceField(std::span<const FontFace::Edge> edges, int width, int height, float depth);

}   // namespace engine
