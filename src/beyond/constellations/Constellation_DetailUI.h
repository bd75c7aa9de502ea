#pragma once

#include "engine/base/Color.h"

namespace game {
class ItemInfo;
struct StarData;
}   // namespace game

// A panel with all that the catalogue knows of one star.
namespace game::Constellation_DetailUI {

void Show(const ItemInfo& constellation, std::string_view star);   // shows nothing for a star without a record

// The star's spectral type from the catalogue, or else the class that its colour tells.
std::string SpectralTypeOf(const StarData& star, float colorIndex);

// The colours of a star: the depth, two layers of light above it, and the edge. Opacities tell how bright they are.
using Tints = std::array<engine::Color, 4>;
Tints TintsOf(std::string_view spectralType);   // the Sun's tints for an unknown type

}   // namespace game::Constellation_DetailUI
