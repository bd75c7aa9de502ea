#include "core/HSBColor.h"

namespace game {

using engine::Color;

HSBColor HSBColor::From(const Color& color) {
    float most = std::max({color.r, color.g, color.b}), least = std::min({color.r, color.g, color.b});
    float range = most - least;
    HSBColor result{0, most > 0 ? range / most : 0, most, color.a};
    if (range <= 0) return result;
    float sixth = most == color.r   ? (color.g - color.b) / range
                  : most == color.g ? (color.b - color.r) / range + 2
                                    : (color.r - color.g) / range + 4;
    result.H = (sixth < 0 ? sixth + 6 : sixth) / 6;
    return result;
}

namespace {

Color Mixed(const HSBColor& color) {
    if (color.H > 1 && color.S != 0) return {0, 0, 0, color.A};
    // Each channel is full over a third of the circle around its own hue, and fades over a sixth on either side.
    auto channel = [&](float hue) {
        float distance = std::abs(color.H - hue);
        distance = std::min(distance, 1 - distance) * 6;
        return color.B * (1 - color.S * std::clamp(distance - 1, 0.0f, 1.0f));
    };
    return {channel(0), channel(1 / 3.0f), channel(2 / 3.0f), color.A};
}

}   // namespace

Color HSBColor::ToColor() const {
    Color color = Mixed(*this);
    auto clamp = [](float value) { return std::clamp(value, 0.0f, 1.0f); };
    return {clamp(color.r), clamp(color.g), clamp(color.b), color.a};
}

HSBColor HSBColor::Lerp(const HSBColor& a, const HSBColor& b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    auto between = [&](float from, float to) { return from + (to - from) * t; };
    HSBColor result{0, 0, between(a.B, b.B), between(a.A, b.A)};
    if (a.B == 0 || b.B == 0) {
        const HSBColor& lit = a.B == 0 ? b : a;
        result.H = lit.H;
        result.S = lit.S;
        return result;
    }
    result.S = between(a.S, b.S);
    if (a.S == 0 || b.S == 0) {
        result.H = a.S == 0 ? b.H : a.H;
        return result;
    }
    float way = b.H - a.H - std::floor(b.H - a.H);
    if (way > 0.5f) way -= 1;
    result.H = a.H + way * t;
    if (result.H < 0) result.H += 1;
    if (result.H > 1) result.H -= 1;
    return result;
}

Color GetMoreIntenseColorOfThisColor(const Color& base) {
    HSBColor color = HSBColor::From(base);
    color.S += 0.2f;
    color.B += 0.2f;
    return Mixed(color).WithAlpha(1);
}

}   // namespace game
