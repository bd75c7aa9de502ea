/*
 * Runs small tables of input and expected results through the color and number helpers. The two
 * readers of hex colors differ in name only by a capital letter but follow different rules, so
 * each has its own table.
 */
#include "gallery/rules/ColorsAndNumbers.h"

#include <gtest/gtest.h>

using namespace game;
using engine::Color;

TEST(ColorsAndNumbers, ReadsAndWritesColors) {
    const Color orange = Color::Hex(0xff8000);
    EXPECT_EQ(Utility::ColorToHex(orange.WithAlpha(0.1f)), "FF8000");
    // This reader wants six or eight bare digits and drops the alpha: CC still gives opaque
    // orange. Other lengths give black, and a leading # already makes the text too long.
    for (auto [text, color] :
         {std::pair("FF8000", orange), {"FF8000CC", orange}, {"FFF", engine::BLACK}, {"#FF8000", engine::BLACK}}) {
        EXPECT_EQ(Utility::HexToColor(text), color) << text;
    }
    // Six letters is an accepted length, so the text is parsed, and that throws because o is no
    // hex digit.
    EXPECT_ANY_THROW(Utility::HexToColor("orange"));
    for (auto [text, color] : {std::pair("FF8000", orange),
                               {"#FF800080", orange.WithAlpha(128 / 255.0f)},
                               {"0xFF8000", orange},
                               {"no", engine::BLACK}}) {
        EXPECT_EQ(Utility::hexToColor(text), color) << text;
    }
    EXPECT_EQ(Utility::ConvertArgbColor(0x80ff8000), orange.WithAlpha(128 / 255.0f));
}

TEST(ColorsAndNumbers, SqueezesDoublesAndLoopsIndexes) {
    // The result follows the power of ten, spread over 308 steps: 10 is one step, or 6972349.
    // Values of 1 and below give 0.
    for (auto [value, squeezed] : {std::pair(1.0, 0), {10.0, 2147483647 / 308}, {-5.0, 0}, {1e308, 2147483647}}) {
        EXPECT_EQ(Utility::MapDoubleToInt(value), squeezed);
    }
    const std::vector<int> five{0, 1, 2, 3, 4};
    // Negative indexes count from the end: -6 leaves -1 after a whole round of five, which is 4.
    for (auto [index, looped] : {std::pair(7, 2), {-1, 4}, {-5, 0}, {-6, 4}})
        EXPECT_EQ(LoopArraysAndLists::Loop(five, index), looped);
}

TEST(ColorsAndNumbers, FindsAValueAndItsPlaceOnTheWay) {
    EXPECT_TRUE(Utility::MatchesValue(2, {1, 2}));
    EXPECT_FALSE(Utility::MatchesValue(3, {1, 2}));
    // LerpDouble stops at the end of the range, but its inverse does not: 15 of 10 is 1.5.
    EXPECT_EQ(Utility::LerpDouble(10, 20, 2), 20);
    EXPECT_EQ(Utility::InverseLerpDouble(10, 20, 25), 1.5f);
}
