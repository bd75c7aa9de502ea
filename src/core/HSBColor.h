#pragma once

#include "engine/base/Color.h"

namespace game {

// A colour by its hue (0 to 1 around the circle), saturation and brightness.
struct HSBColor {
    float H = 0, S = 0, B = 0, A = 1;

    static HSBColor From(const engine::Color& color);
    engine::Color ToColor() const;
    // Mixes two colours along the shorter way around the circle; a grey or black takes on the other's hue.
    static HSBColor Lerp(const HSBColor& a, const HSBColor& b, float t);
};

// A more intense colour of the same hue. It may be brighter than white.
engine::Color GetMoreIntenseColorOfThisColor(const engine::Color& base);

}   // namespace game
