#pragma once

#include "engine/render/Texture.h"

namespace game {

// What the planet's shader has to know of each place: heights now and long ago, roughness and clouds. It takes a moment
// to work out, which the first caller spends in the background.
std::shared_ptr<const engine::Texture> EarthMap();
std::shared_ptr<const engine::Texture> MoonMap();

}   // namespace game
