/*
 * Checks colours given as hue, saturation and brightness against their RGB form, the ordering of
 * version numbers, and a few build constants. Hue runs from 0 to 1 around the circle.
 */
#include <gmock/gmock.h>

#include "core/Constants.h"
#include "core/HSBColor.h"
#include "engine/base/Log.h"

using namespace game;
using engine::Color;

static void ExpectNear(const Color& a, const Color& b) {
    EXPECT_NEAR(a.r, b.r, 1e-5);
    EXPECT_NEAR(a.g, b.g, 1e-5);
    EXPECT_NEAR(a.b, b.b, 1e-5);
    EXPECT_EQ(a.a, b.a);
}

TEST(HSBColor, BecomesAColorAndComesBack) {
    struct Case {
        HSBColor hsb;
        Color color;
    };
    // A hue of 1/12 is 30 degrees, halfway from red to yellow, hence green 0.5. A hue of 1.5 is
    // not wrapped round but gives black.
    for (const auto& [hsb, color] : std::initializer_list<Case>{{{0, 1, 1}, {1, 0, 0}},
                                                                {{0.5f, 0, 0.7f}, {0.7f, 0.7f, 0.7f}},
                                                                {{1.5f, 1, 1}, {0, 0, 0}},
                                                                {{1 / 12.0f, 1, 1}, {1, 0.5f, 0}},
                                                                {{0.5f, 0.5f, 1, 0.3f}, {0.5f, 1, 1, 0.3f}},
                                                                {{0.75f, 1, 0.8f}, {0.4f, 0, 0.8f}}}) {
        ExpectNear(hsb.ToColor(), color);
        // The way back is compared as a colour, since grey and black do not retain the hue they
        // were made from.
        ExpectNear(HSBColor::From(color).ToColor(), color);
    }
    // Hue takes the shorter way round: from 0.9 to 0.1 it passes through 1, not 0.5. Black has no
    // visible hue, so below the other colour's 0.1 is used.
    EXPECT_NEAR(HSBColor::Lerp({0.9f, 1, 1}, {0.1f, 1, 1}, 0.5f).H, 1, 1e-5);
    EXPECT_EQ(HSBColor::Lerp({0.9f, 1, 0}, {0.1f, 0.5f, 1}, 0.5f).H, 0.1f);
    ExpectNear(GetMoreIntenseColorOfThisColor({0.9f, 0.45f, 0.45f, 0.5f}), {1.1f, 0.33f, 0.33f, 1});
}

TEST(Version, IsComparedPartByPart) {
    auto parse = Constants::ParseVersionNumber;
    // Parts are compared as numbers, 9 before 10, where plain text would put "1.10" first.
    EXPECT_LT(parse("1.9"), parse("1.10"));
    EXPECT_LT(parse("1_10"), parse("1.10.1"));
    EXPECT_EQ(parse("2.0"), parse("2"));
    EXPECT_LT(parse(""), parse(Constants::VERSION));
    engine::LogWatch log;
    for (int i = 0; i < 2; ++i) EXPECT_EQ(parse("1.x"), parse(""));
    EXPECT_EQ(log.Errors(), 1) << "a wrong text is reported once";
}

TEST(Constants, AreThoseOfAProductionBuild) {
    EXPECT_TRUE(Constants::IsProduction());
    EXPECT_EQ(Constants::COLOR_TOGGLE_ON, Constants::COLOR_BTN_GOOD);
}
