#pragma once

#include "engine/render/Texture.h"

namespace game {

// A map for the planet's shader, with the heights of each place now and long ago, its roughness and its clouds. The
// first call draws the map in the background, which takes a moment.
std::shared_ptr<const engine::Texture> EarthMap();
std::shared_ptr<const engine::Texture> MoonMap();

}   // namespace game
