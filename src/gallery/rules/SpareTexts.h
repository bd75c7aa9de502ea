#pragma once

#include "text/TextCache.h"

namespace game {

// A plain number as the player reads it. From 100 on its halves are rounded up, those of a big number to the even
// neighbour.
struct PlainNumber {
    double value;
    PlainNumber(double value) : value(value) {}
    operator double() const { return value; }
    std::string Text() const { return MakeReadableNumber(value, {.compact = true}); }
    // Changes that are too small to be seen don't count.
    friend bool operator==(const PlainNumber& a, const PlainNumber& b) { return std::abs(a.value - b.value) < 1e-6; }
};
using DoubleCacher = TextCache<PlainNumber>;
using BigDoubleReadableFractionCache = TextCache<FractionOf<BigNumber>>;

namespace LocalizedRewardText {

std::string OfflineEarnings(const Cry& amount);   // each currency on a line of its own, in large letters

}   // namespace LocalizedRewardText

namespace Utility {

// The short words for days, hours, minutes and seconds.
std::array<std::string, 4> GetCurrentLangTimeUnits();
std::string GetSecondsText();
inline std::string GetChineseSeconds() { return "秒"; }

}   // namespace Utility

// Takes the zeros at the end of a fraction away: "1.50K" becomes "1.5K", and "2.00M" becomes "2M".
std::string TrimAmountZeros(std::string text, std::string_view separator);

// For labels that turn their text into capitals or small letters by the rules of the computer's language: prepares the
// two kinds of i, so that the label shows those of the game's language.
namespace LocalizedCase {

enum : int { LOWER_CASE = 8, UPPER_CASE = 16 };   // a label's style; capitals win

bool DeviceCasesDifferently(std::string_view languageCode);
// With `richText`, letters in tags stay as they are.
std::string ForCaseStyle(const std::string& text, int style, bool richText, std::string_view languageCode);
char16_t UpperI(char16_t c, bool turkish);
char16_t LowerI(char16_t c, bool turkish);

}   // namespace LocalizedCase

}   // namespace game
