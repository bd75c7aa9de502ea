/*
 * Converts colours to and from hex text or packed numbers, and maps doubles to ints by their
 * logarithm.
 */
#include "gallery/rules/ColorsAndNumbers.h"

#include "engine/base/Text.h"

namespace game::Utility {

std::string ColorToHex(const Color& color) {
    uint32_t packed = color.Packed();
    // Red is the lowest byte: 0xFF0080FF gives FF, 80 and 00, and the top byte is left out.
    return fmt::format("{:02X}{:02X}{:02X}", packed & 255, packed >> 8 & 255, packed >> 16 & 255);
}

Color HexToColor(std::string_view hex) {
    if (hex.size() != 6 && hex.size() != 8) return engine::BLACK;
    return Color::Parse(hex.substr(0, 6)).value();
}

Color hexToColor(std::string_view hex) {
    std::string digits = engine::ReplaceAll(engine::ReplaceAll(std::string(hex), "0x", ""), "#", "");
    if (digits.size() != 8) digits = digits.substr(0, 6);
    return Color::Parse(digits).value_or(engine::BLACK);
}

Color ConvertArgbColor(uint32_t argb) { return Color::Hex(argb & 0xffffff, float(argb >> 24) / 255); }

int MapDoubleToInt(double value) {
    constexpr double MOST = std::numeric_limits<int>::max();
    // 1 gives 0, 1e154 about half of the largest int, and values below 1 a negative result. The
    // clamp is needed because log10 of the extreme doubles lies slightly beyond 308 either way,
    // which would overflow the cast.
    return value > 0 ? int(std::clamp(std::log10(value) / 308 * MOST, -MOST - 1, MOST)) : 0;
}

}   // namespace game::Utility
