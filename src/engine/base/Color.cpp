/*
 * Turns colours into text or packed bytes and back, and mixes the stops of a gradient.
 */
#include "engine/base/Color.h"

#include <charconv>

namespace engine {

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    // Dividing by 15 makes one digit equal to the same digit twice: "f" is 1, as "ff" is. "#f80"
    // gives 1, 8/15 and 0.
    auto digit = [&](int place) { return float(value >> (4 * place) & 15) / 15; };
    switch (text.size()) {
        case 3: return Color{digit(2), digit(1), digit(0), 1};
        case 4: return Color{digit(3), digit(2), digit(1), digit(0)};
        case 6: return Hex(value);
        case 8: return Hex(value >> 8, float(value & 255) / 255);
        default: return {};
    }
}

Color Gradient::At(float place) const {
    // The next stop lies strictly beyond the place, so the division below is never by 0, and two
    // stops at one place make a hard edge.
    auto next = std::ranges::find_if(stops, [&](const Stop& stop) { return stop.place > place; });
    if (next == stops.begin()) return next->color;
    const Stop& last = next[-1];
    return next == stops.end() ? last.color
                               : Mix(last.color, next->color, (place - last.place) / (next->place - last.place));
}

std::string Color::Name() const {
    uint32_t bytes = Packed();
    return fmt::format("#{:02x}{:02x}{:02x}{:02x}", bytes & 255, bytes >> 8 & 255, bytes >> 16 & 255, bytes >> 24);
}

uint32_t Color::Packed() const {
    // Clamps first, since glowing parts would overflow their byte, then rounds: 0.5 becomes 128.
    auto byte = [](float part) { return uint32_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

}   // namespace engine
