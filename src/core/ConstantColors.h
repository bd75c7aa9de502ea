#pragma once

#include "engine/base/Color.h"

// The colours that mean something, wherever they appear.
namespace game::Constants {

using engine::Color;
using engine::Mix;
using engine::WHITE;
constexpr Color Hex(uint32_t rgb, float a = 1) { return Color::Hex(rgb, a); }

// Buttons
inline constexpr Color COLOR_BUY_BTN_DARK = Hex(0x225a46), COLOR_BTN_PURCHASE_TOP = {0.54f, 0.78f, 0.255f, 1},
                       COLOR_BTN_PURCHASE_SIDE = {0.36f, 0.45f, 0.125f, 1},
                       COLOR_BTN_PURCHASE_TOP_DISABLED = {0.48f, 0.59f, 0.35f, 1},
                       COLOR_BTN_PURCHASE_SIDE_DISABLED = {0.26f, 0.3f, 0.18f, 1}, COLOR_BTN_DISMISS = Hex(0x2d2d32),
                       COLOR_BTN_WARNING = {0.9f, 0, 0, 1}, COLOR_BTN_RECOMMENDED = {0.2f, 0.8f, 0.2f, 1},
                       COLOR_BTN_GOOD = Hex(0x3c7e99), COLOR_BTN_BAD = Hex(0x3c7e99), COLOR_BTN_PREMIUM = Hex(0x8664a6),
                       COLOR_BTN_AD = {0.25f, 0.5f, 0.15f, 1}, COLOR_BTN_NOADS = Hex(0x7d5b9a);

// Texts and states
inline constexpr Color COLOR_RED = Hex(0xbe3246), COLOR_TIME_CHAMBER_TICKS = Hex(0x660300),
                       COLOR_OF_MONEY = Hex(0x15c1a7), COLOR_OF_ZEZ = Hex(0xffeb04),
                       COLOR_OF_BODY_TEXT = {0.9f, 0.9f, 0.9f, 1}, COLOR_EXPLANATION = {0, 1, 1, 1},
                       COLOR_OF_CAN_NOT_BUY = {0.8f, 0.8f, 0.8f, 1}, COLOR_OF_MENU = {0.5f, 0.3f, 0, 1},
                       COLOR_BOOST_TEXT = Hex(0x8ad472), COLOR_OVERDRIVE_TEXT = Hex(0x8de3ff),
                       COLOR_MUTAGEN_COLLECT = {0, 1, 1, 1}, COLOR_HIGHLIGHT = Hex(0xf9dc6a),
                       COLOR_LEVEL_UP = Hex(0xb35aff), COLOR_ORANGE = Hex(0xef7700), COLOR_AQUA = Hex(0x4ae1ff),
                       COLOR_REBOOT = Hex(0x25ad40), COLOR_BOOST = Hex(0x6fe970), COLOR_TOGGLE_ON = COLOR_BTN_GOOD,
                       COLOR_TOGGLE_OFF = Hex(0x253034), COLOR_NANOBOT_TAP_TEXT = Hex(0xff9a42);

// Greys by their brightness in percent; the one called darkish is white
inline constexpr Color COLOR_DARKISH_GREY = {1, 1, 1, 1}, COLOR_GREY80 = Hex(0xcccccc), COLOR_GREY50 = Hex(0x808080),
                       COLOR_GREY32 = Hex(0x525252), COLOR_GREY24 = Hex(0x3e3e3e), COLOR_GREY12 = Hex(0x1f1f1f),
                       COLOR_GREY8 = Hex(0x151515), COLOR_GREY4 = Hex(0x0b0b0b);

// Progress bars: running, boosted, standing
inline constexpr Color COLOR_BAR_ACTIVE = Hex(0xffc900), COLOR_BAR_ACTIVE_ALT = Hex(0xd4a700),
                       COLOR_BAR_ACTIVE_BOOST = Hex(0xc9e800), COLOR_BAR_ACTIVE_BOOST_ALT = Hex(0x9bb300),
                       COLOR_BAR_SENTIENCE = Hex(0x94ff9d), COLOR_BAR_STARDUST = Hex(0x86d8ff),
                       COLOR_BAR_ACTIVE_BOOST2 = Hex(0x66d9ff),
                       COLOR_BAR_ACTIVE_BOOST_TEXT = Mix(COLOR_BAR_ACTIVE_BOOST2, WHITE, 0.5f),
                       COLOR_BAR_ACTIVE_BOOST_ALT2 = Hex(0x00bfff), COLOR_BAR_NOT_ACTIVE = Hex(0x3c352e);

// Research
inline constexpr Color COLOR_SCIENCE = Hex(0x51d5ff), COLOR_SCIENCE_HIGHLIGHT = Mix(COLOR_SCIENCE, WHITE, 0.75f),
                       COLOR_SCIENCE_DISABLED = Hex(0x36474d), COLOR_SCIENCE_DISABLED_TEXT = Hex(0x5c8b99);

// Simulations: the main one by its complexity, dinosaurs, the Beyond, the singularity
inline constexpr Color COLOR_COMPLEXITY_MID = Hex(0x386676), COLOR_COMPLEXITY_BRIGHT = Hex(0x67d7ff),
                       COLOR_COMPLEXITY_BRIGHT_TEXT = Mix(COLOR_COMPLEXITY_BRIGHT, WHITE, 0.9f),
                       COLOR_DINO_MID = Hex(0x679140), COLOR_DINO_BRIGHT = Hex(0xc0ff90),
                       COLOR_DINO_BRIGHT_TEXT = Mix(COLOR_DINO_BRIGHT, WHITE, 0.9f), COLOR_BEYOND_MID = Hex(0x4f3a5f),
                       COLOR_BEYOND_BRIGHT = Hex(0xa463ff),
                       COLOR_BEYOND_BRIGHT_TEXT = Mix(COLOR_BEYOND_BRIGHT, WHITE, 0.9f),
                       COLOR_SINGULARITY_MID = Hex(0x877a91), COLOR_SINGULARITY_BRIGHT = Hex(0xe5c9ff),
                       COLOR_SINGULARITY_BRIGHT_TEXT = Hex(0xd2bfe3), COLOR_SINGULARITY_DISABLED = Hex(0x45404a),
                       COLOR_SINGULARITY_TEXT = Hex(0x8f6cad), COLOR_FUTURE = Hex(0xe18cff),
                       COLOR_FUTURE_TEXT = Hex(0x704680), COLOR_DINO_GEN_SUBHEADER = Hex(0x73726a),
                       COLOR_BEYOND_GEN_SUBHEADER = Hex(0x73726a);

// Rarities of cards
inline constexpr Color COLOR_COMMON = Hex(0x333333), COLOR_COMMON_TEXT = Hex(0xb2a18a), COLOR_RARE = Hex(0xe2f7ff),
                       COLOR_RARE_TEXT = Hex(0x1f1f1f), COLOR_EPIC = Hex(0xffcd6b), COLOR_EPIC_TEXT = Hex(0x1f1f1f),
                       COLOR_PREMIUM = Hex(0xfda3e5);

// Ranks 1 to 11 of a prestige, and the way up
inline constexpr Color COLOR_RANK_P1 = Hex(0x446f1b), COLOR_RANK_P2 = Hex(0x27cfb1), COLOR_RANK_P3 = Hex(0xdb4d2e),
                       COLOR_RANK_P4 = Hex(0xbe509b), COLOR_RANK_P5 = Hex(0x66ff33), COLOR_RANK_P6 = Hex(0x0066ff),
                       COLOR_RANK_P7 = Hex(0xcc33ff), COLOR_RANK_P8 = Hex(0x800000), COLOR_RANK_P9 = Hex(0x003300),
                       COLOR_RANK_P10 = Hex(0x0000aa), COLOR_RANK_P11 = Hex(0xffffff), COLOR_RANK_UP = Hex(0x00e2ff),
                       COLOR_RANK_UP_CARD_BUTTON = COLOR_BTN_GOOD;

// Nodes under the care of nanobots
inline constexpr Color COLOR_AUTOMATION_1 = Hex(0xff8c00), COLOR_AUTOMATION_2 = Hex(0xff8c00, 220 / 255.0f),
                       COLOR_AUTOMATION_3 = Hex(0xff8c00, 140 / 255.0f);

// The same for tags in texts. Those without "#" are also read by Utility::HexToColor.
using Text = const char*;
inline constexpr Text COLOR_HIGHLIGHT_HEX = "#f9dc6a", COLOR_LEVEL_UP_HEX = "B35AFF", COLOR_GREY80_HEX = "CCCCCC",
                      COLOR_GREY50_HEX = "808080", COLOR_GREY32_HEX = "525252", COLOR_GREY24_HEX = "3E3E3E",
                      COLOR_GREY12_HEX = "1F1F1F", COLOR_GREY8_HEX = "151515", COLOR_GREY4_HEX = "0B0B0B",
                      COLOR_REBOOT_HEX = "25AD40", COLOR_ITEM_NAME = "#fff1c4", COLOR_TAP_NAME = "#bea0ff",
                      COLOR_BTN_DISMISS_HEX = "#292C33", COLOR_BTN_WARNING_HEX = "#dd0000",
                      COLOR_BTN_GOOD_HEX = "#3bc6e3", COLOR_BTN_PRIMIUM_HEX = "#8664A6", COLOR_BTN_AD_HEX = "#8ce277",
                      COLOR_BTN_NOADS_HEX = "#7d5b9a", COLOR_COMPLEXITY_MID_HEX = "386676",
                      COLOR_COMPLEXITY_BRIGHT_HEX = "67D7FF", COLOR_DINO_MID_HEX = "679140",
                      COLOR_DINO_BRIGHT_HEX = "C0FF90", COLOR_BEYOND_MID_HEX = "4F3A5F",
                      COLOR_BEYOND_BRIGHT_HEX = "a463ff", COLOR_BOOST_HEX = "#6fe96f", COLOR_COMMON_HEX = "333333",
                      COLOR_COMMON_TEXT_HEX = "B2A18A", COLOR_RARE_HEX = "E2F7FF", COLOR_RARE_TEXT_HEX = "1F1F1F",
                      COLOR_EPIC_HEX = "FFCD6B", COLOR_EPIC_TEXT_HEX = "1F1F1F", COLOR_PREMIUM_HEX = "FDA3E5",
                      COLOR_DIETCARN_HEX = "cf5650", COLOR_DIETHERB_HEX = "7da65f", COLOR_DIETOMNI_HEX = "cf9251",
                      COLOR_MOVEBI_HEX = "aa75aa", COLOR_MOVEQUAD_HEX = "b2af60", COLOR_MOVEFLY_HEX = "38afdd",
                      COLOR_MOVEAQUA_HEX = "38afdd", COLOR_AGE_HEX = "ffd700", COLOR_SOUP_HEX = "59B954",
                      COLOR_OCEAN_HEX = "24CFE8", COLOR_LAND_HEX = "AFC356", COLOR_ANCIENT_HEX = "FF5B40",
                      COLOR_MODERN_HEX = "FFFC7B", COLOR_FUTURE_HEX = "E18CFF", COLOR_FUTURE_TEXT_HEX = "704680",
                      COLOR_RANK_UP_HEX = "00E2FF", COLOR_CELESTBODY_HEX = "#afc356", COLOR_STAR_HEX = "#7ec1f0",
                      COLOR_TERAPLANET_HEX = "#44a08a", COLOR_MOON_HEX = "#fdc645", COLOR_ASTEROID_HEX = "#e6847a",
                      COLOR_GASPLANET_HEX = "#53c487", COLOR_ICEPLANET_HEX = "#5cecf7",
                      COLOR_DWARFPLANET_HEX = "#e0961f", COLOR_OORTCLOUD_HEX = "#e7a4da", COLOR_COMET_HEX = "#7671c3",
                      COLOR_INTERSTELLAR = "#7791c4", COLOR_MAIN_SEQUENCE = "#ffd946", COLOR_LATE_STAGE = "#ffa75b",
                      COLOR_EXOPLANET = "#9eb1bd", COLOR_GIANT = "#d584ad", COLOR_EARTHLIKE = "#66aee6",
                      COLOR_NEBULA = "#b579d9", COLOR_PLANETARY = "#ea8d67", COLOR_SUPERNOVA = "#9cc5fd",
                      COLOR_DIFFUSE = "#ee4d8d", COLOR_BLACK_HOLE = "#f77a6b", COLOR_MILKY_WAY = "#957fc2",
                      COLOR_CLUSTER = "#9db9c0", COLOR_GALAXY = "#c0bb9d", COLOR_SPIRAL = "#c39074",
                      COLOR_SATELLITE = "#778d80", COLOR_SUPERCLUSTER = "#7da6b0", COLOR_SUPERSTRUCTURE = "#7f98bb",
                      COLOR_ELIPTICAL = "#bb7fb0", COLOR_VOID = "#AA8BE8", COLOR_UNIVERSE = "#cfcce7",
                      COLOR_QUANTUM = "#f6f779", COLOR_GENESIS = "#ff7979", COLOR_TERMINUS = "#ff7979",
                      COLOR_ENTROBIT_HEX = "de9aff";

}   // namespace game::Constants
