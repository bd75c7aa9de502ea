#pragma once

#include "engine/render/Texture.h"

namespace game {

// What the planet's shader has to know of each place: heights now and long ago, roughness and clouds. The first call
// draws the map in the background, which takes a moment.
std::shared_ptr<const engine::Texture> EarthMap();
std::shared_ptr<const engine::Texture> MoonMap();

}   // namespace game
