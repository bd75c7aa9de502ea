#pragma once

#include "engine/base/Color.h"

namespace game {
class ItemInfo;
struct StarData;
}   // namespace game

// What the catalogue knows of one star. What it doesn't know has no line.
namespace game::Constellation_DetailUI {

void Show(const ItemInfo& constellation, std::string_view star);   // nothing for one without a record

// The recorded one, or the class that its colour tells.
std::string SpectralTypeOf(const StarData& star, float colorIndex);

// Of its face and of the light around it.
struct Tints {
    engine::Color face, glow;
};
Tints TintsOf(std::string_view spectralType);   // the Sun's for a type that isn't known

}   // namespace game::Constellation_DetailUI
