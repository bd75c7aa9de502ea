/*
 * Gathers the game's colours as compile-time constants: as Color values, written as hex numbers or
 * blended from an earlier constant with Mix, and as strings of hex digits for tags in texts.
 * Because they are inline, many sources can include them without a second definition. A constant
 * must stand below those it is made from: COLOR_TOGGLE_ON copies COLOR_BTN_GOOD, and
 * COLOR_BAR_ACTIVE_BOOST_TEXT blends COLOR_BAR_ACTIVE_BOOST2. No string is derived from a Color,
 * so a shade that exists in both forms has to be changed in both places. Last comes a pair of
 * translucent fills outside the Constants namespace.
 */
#pragma once

#include "engine/base/Color.h"

// The colours that have the same meaning wherever they appear.
namespace game::Constants {

using engine::Color;
using engine::Mix;
using engine::WHITE;
// Shortens the calls below, and has to be constexpr because they initialise constexpr colours. The
// opacity is no part of the number but a fraction from 0 to 1: COLOR_AUTOMATION_2 passes 220 /
// 255.0f, about 0.86, and COLOR_AUTOMATION_3 passes 140 / 255.0f, about 0.55. The divisor must
// stay a float, as 220 / 255 in whole numbers is 0.
constexpr Color Hex(uint32_t rgb, float a = 1) { return Color::Hex(rgb, a); }

// Buttons
inline constexpr Color COLOR_BTN_WARNING = {0.9f, 0, 0, 1}, COLOR_BTN_GOOD = Hex(0x3c7e99);

// Texts and states
inline constexpr Color COLOR_RED = Hex(0xbe3246), COLOR_OF_MONEY = Hex(0x15c1a7), COLOR_BOOST_TEXT = Hex(0x8ad472),
                       COLOR_OVERDRIVE_TEXT = Hex(0x8de3ff), COLOR_HIGHLIGHT = Hex(0xf9dc6a),
                       COLOR_LEVEL_UP = Hex(0xb35aff), COLOR_BOOST = Hex(0x6fe970), COLOR_TOGGLE_ON = COLOR_BTN_GOOD,
                       COLOR_NANOBOT_TAP_TEXT = Hex(0xff9a42);

// Greys by their brightness in percent
inline constexpr Color COLOR_GREY80 = Hex(0xcccccc), COLOR_GREY50 = Hex(0x808080), COLOR_GREY32 = Hex(0x525252),
                       COLOR_GREY24 = Hex(0x3e3e3e), COLOR_GREY12 = Hex(0x1f1f1f);

// Progress bars: running, boosted, standing
inline constexpr Color COLOR_BAR_ACTIVE = Hex(0xffc900), COLOR_BAR_ACTIVE_ALT = Hex(0xd4a700),
                       COLOR_BAR_ACTIVE_BOOST = Hex(0xc9e800), COLOR_BAR_ACTIVE_BOOST_ALT = Hex(0x9bb300),
                       COLOR_BAR_SENTIENCE = Hex(0x94ff9d), COLOR_BAR_STARDUST = Hex(0x86d8ff),
                       COLOR_BAR_ACTIVE_BOOST2 = Hex(0x66d9ff),
                       COLOR_BAR_ACTIVE_BOOST_TEXT = Mix(COLOR_BAR_ACTIVE_BOOST2, WHITE, 0.5f),
                       COLOR_BAR_ACTIVE_BOOST_ALT2 = Hex(0x00bfff);

// Currencies
inline constexpr Color COLOR_ENTROPY = Hex(0xffeb04), COLOR_IDEAS = Hex(0x4ae1ff), COLOR_METABITS = Hex(0xde9aff),
                       COLOR_KNOWLEDGE = Hex(0xf7e394);

// Research
inline constexpr Color COLOR_SCIENCE = Hex(0x51d5ff), COLOR_SCIENCE_HIGHLIGHT = Mix(COLOR_SCIENCE, WHITE, 0.75f),
                       COLOR_SCIENCE_DISABLED = Hex(0x36474d), COLOR_SCIENCE_DISABLED_TEXT = Hex(0x5c8b99);

// Simulations: the main one by its complexity, dinosaurs, the Beyond, the singularity
inline constexpr Color COLOR_COMPLEXITY_BRIGHT = Hex(0x67d7ff),
                       COLOR_COMPLEXITY_BRIGHT_TEXT = Mix(COLOR_COMPLEXITY_BRIGHT, WHITE, 0.9f),
                       COLOR_DINO_BRIGHT = Hex(0xc0ff90), COLOR_DINO_BRIGHT_TEXT = Mix(COLOR_DINO_BRIGHT, WHITE, 0.9f),
                       COLOR_BEYOND_BRIGHT = Hex(0xa463ff),
                       COLOR_BEYOND_BRIGHT_TEXT = Mix(COLOR_BEYOND_BRIGHT, WHITE, 0.9f),
                       COLOR_SINGULARITY_MID = Hex(0x877a91), COLOR_SINGULARITY_BRIGHT = Hex(0xe5c9ff),
                       COLOR_SINGULARITY_DISABLED = Hex(0x45404a), COLOR_FUTURE = Hex(0xe18cff),
                       COLOR_DINO_GEN_SUBHEADER = Hex(0x73726a), COLOR_BEYOND_GEN_SUBHEADER = Hex(0x73726a);

// Rarities of cards
inline constexpr Color COLOR_COMMON = Hex(0x333333), COLOR_COMMON_TEXT = Hex(0xb2a18a), COLOR_RARE = Hex(0xe2f7ff),
                       COLOR_RARE_TEXT = Hex(0x1f1f1f), COLOR_EPIC = Hex(0xffcd6b), COLOR_EPIC_TEXT = Hex(0x1f1f1f);

// Ranks 1 to 11 of a prestige, and the way up
inline constexpr Color COLOR_RANK_P1 = Hex(0x446f1b), COLOR_RANK_P2 = Hex(0x27cfb1), COLOR_RANK_P3 = Hex(0xdb4d2e),
                       COLOR_RANK_P4 = Hex(0xbe509b), COLOR_RANK_P5 = Hex(0x66ff33), COLOR_RANK_P6 = Hex(0x0066ff),
                       COLOR_RANK_P7 = Hex(0xcc33ff), COLOR_RANK_P8 = Hex(0x800000), COLOR_RANK_P9 = Hex(0x003300),
                       COLOR_RANK_P10 = Hex(0x0000aa), COLOR_RANK_P11 = Hex(0xffffff), COLOR_RANK_UP = Hex(0x00e2ff);

// Nodes under the care of nanobots
inline constexpr Color COLOR_AUTOMATION_1 = Hex(0xff8c00), COLOR_AUTOMATION_2 = Hex(0xff8c00, 220 / 255.0f),
                       COLOR_AUTOMATION_3 = Hex(0xff8c00, 140 / 255.0f);

// Names of colours for tags in texts.
using Text = const char*;
// The first five begin with "#" and the others are bare digits, so whoever builds a tag has to
// know which form the constant has. Several repeat a Color above and must change with it:
// COLOR_HIGHLIGHT_HEX goes with COLOR_HIGHLIGHT, COLOR_RARE_HEX with COLOR_RARE, COLOR_EPIC_HEX
// with COLOR_EPIC and COLOR_FUTURE_HEX with COLOR_FUTURE.
inline constexpr Text COLOR_HIGHLIGHT_HEX = "#f9dc6a", COLOR_ITEM_NAME = "#fff1c4", COLOR_TAP_NAME = "#bea0ff",
                      COLOR_BTN_AD_HEX = "#8ce277", COLOR_BOOST_HEX = "#6fe96f", COLOR_RARE_HEX = "E2F7FF",
                      COLOR_EPIC_HEX = "FFCD6B", COLOR_DIETCARN_HEX = "ee8078", COLOR_DIETHERB_HEX = "7da65f",
                      COLOR_DIETOMNI_HEX = "cf9251", COLOR_MOVEBI_HEX = "aa75aa", COLOR_MOVEQUAD_HEX = "b2af60",
                      COLOR_MOVEFLY_HEX = "38afdd", COLOR_MOVEAQUA_HEX = "38afdd", COLOR_AGE_HEX = "ffd700",
                      COLOR_SOUP_HEX = "59B954", COLOR_OCEAN_HEX = "24CFE8", COLOR_LAND_HEX = "AFC356",
                      COLOR_ANCIENT_HEX = "FF5B40", COLOR_MODERN_HEX = "FFFC7B", COLOR_FUTURE_HEX = "E18CFF",
                      COLOR_ENTROBIT_HEX = "de9aff";

}   // namespace game::Constants

namespace game {

// How a purchase of the nanobots that is under way fills its tile and its row.
struct AutomationTickVisualSettings {
    // The same number as COLOR_OF_MONEY, but written out again, so a change there doesn't reach
    // these fills. 76 / 255 is an opacity of about 0.298.
    static constexpr engine::Color WorldFillColor = engine::Color::Hex(0x15c1a7, 76 / 255.f);
    // A value of its own, though 0.3 is nearly the opacity above.
    static constexpr engine::Color StoreFillColor = engine::Color::Hex(0x15c1a7, 0.3f);   // pale, below green words
};

}   // namespace game
