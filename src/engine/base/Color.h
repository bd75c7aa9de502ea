#pragma once

namespace engine {

// Red, green, blue and opacity from 0 to 1, as one would write them in #rrggbb. Values above 1 glow.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // Hex(0xffeb04) or Hex(0xffeb04, 0.5f).
    static constexpr Color Hex(uint32_t rgb, float a = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, a};
    }
    // "#rgb", "#rgba", "#rrggbb" or "#rrggbbaa"; the "#" may be missing.
    static std::optional<Color> Parse(std::string_view text);
    std::string Name() const;   // "#rrggbbaa"

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color Faded(float by) const { return {r, g, b, a * by}; }
    constexpr Color Times(float brightness) const { return {r * brightness, g * brightness, b * brightness, a}; }
    constexpr float Grey() const { return 0.299f * r + 0.587f * g + 0.114f * b; }   // the brightness that the eye sees
    constexpr Color operator*(const Color& c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    constexpr bool operator==(const Color&) const = default;

    // The colour in four bytes, red first in memory, as vertices have it.
    uint32_t Packed() const;
};

constexpr Color Mix(const Color& from, const Color& to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

// Colours at places from 0 to 1; between two places they are mixed.
class Gradient {
public:
    struct Stop {
        float place;
        Color color;
    };
    Gradient(const Color& color = {}) : stops{{0, color}} {}
    // At least one stop, from the lowest place to the highest.
    Gradient(std::initializer_list<Stop> stops) : stops(stops) {}

    Color At(float place) const;

private:
    std::vector<Stop> stops;
};

constexpr Color WHITE{1, 1, 1, 1};
constexpr Color BLACK{0, 0, 0, 1};
constexpr Color CLEAR{0, 0, 0, 0};

}   // namespace engine
