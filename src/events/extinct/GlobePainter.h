#pragma once

#include "engine/base/Color.h"

namespace engine {
class Texture;
}

namespace game {

// The face of the Earth at one time.
struct GlobeLook {
    engine::Color sea, wild, dry;
    float apart = 0;      // 0: the continents are one; 1: they lie as they do today
    float seaLevel = 0;   // how far above the usual; 0.1 drowns most coasts
    float ice = 0;        // how far the ice reaches from the poles, up to 1
    float lava = 0;       // how much of the land has glowing cracks, up to 1
};

// A texture of the whole planet, for the material "blended". It is painted when it is first drawn.
std::shared_ptr<const engine::Texture> PaintGlobe(const GlobeLook& look);

}   // namespace game
