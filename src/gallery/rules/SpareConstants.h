/*
 * Gathers constants for builds, limits, colours and texts, with a few small functions. Everything
 * is inline or constexpr, so many sources can include the header, and a changed value takes effect
 * only after they are compiled again. Several colours exist twice, as a Color and as text for
 * tags: COLOR_REBOOT and COLOR_REBOOT_HEX both hold 25AD40, and nothing but care keeps such pairs
 * equal. Some of the texts begin with "#" and others don't, so code that uses them must know which
 * form it gets.
 */
#pragma once

#include "core/Constants.h"

// Further constants of the game and its tools. The game itself reads none of them.
namespace game::Constants {

// --- How the program was built

inline constexpr bool AD_FALLBACK = true, PersistMainGameMissions = true, Feature_Enabled = true,
                      PemryFTUEExperiment = true;
// A branch on one of these is settled when the program is built and can't be switched while it
// runs. Feature_Disabled is a constant of its own, not derived from Feature_Enabled, so changing
// one leaves the other.
inline constexpr bool BuildDevelopmentPlayer = false, ForceCannedSaves = false, IsPressBuild = false,
                      IS_CONFERENCE_BUILD = false, IsOutsideTestBuild = false, SKIP_LOCALIZATION = false,
                      Feature_Disabled = false, IS_MOBILE_PLATFORM = false, ShowTuningUI = false;
inline constexpr APPLICATION_MODE releaseMode_ = APPLICATION_MODE::PRODUCTION,
                                  developmentMode_ = APPLICATION_MODE::BETA;
inline bool IsNonEditorProduction() { return IsProduction(); }
// "1.4.2" becomes "1_4_2", as in VERSION.
inline std::string FixAppVer(std::string uver) { return engine::ReplaceAll(uver, ".", "_"); }

// The values count from 0 to 3 in this order, so a new system put before UNKNOWN changes the
// number of UNKNOWN.
enum class OPERATING_SYSTEM : int { WINDOWS, MAC, LINUS, UNKNOWN };
// By the text with which a system describes itself. Every other system is unknown, LINUS among them.
constexpr OPERATING_SYSTEM CheckOperatingSystem(std::string_view description) {
    // The search respects case and finds the word anywhere in the text. Mac is tested first, so a
    // description with both words gives MAC.
    if (description.find("Mac") != description.npos) return OPERATING_SYSTEM::MAC;
    return description.find("Windows") != description.npos ? OPERATING_SYSTEM::WINDOWS : OPERATING_SYSTEM::UNKNOWN;
}
// Takes the description from CheckOperatingSystemRaw(), while the overload above works on any
// text, even at compile time.
inline OPERATING_SYSTEM CheckOperatingSystem() { return CheckOperatingSystem(CheckOperatingSystemRaw()); }

// --- Truth values, as preferences keep them

inline constexpr int INT_FALSE = 0, INT_TRUE = 1;
// Any number but 0 counts as true, 2 and -1 as well. A comparison with INT_TRUE would refuse
// those.
constexpr bool isIntTrue(int truthValue) { return truthValue != INT_FALSE; }
// Defined through isIntTrue, so exactly one of the two holds for any number.
constexpr bool isIntFalse(int truthValue) { return !isIntTrue(truthValue); }

// --- Limits

inline constexpr float BASE_PRODUCTION = 1, UI_CARDS_DETAIL_HIGHT = 530;
// These are doubles, unlike the limits on the next line, so a division by one of them keeps its
// fraction. Million and MAX_RIDUVI are equal but independent: changing one leaves the other.
inline constexpr double Million = 1e6, MAX_RIDUVI = 1e6, MAX_MUTAGEN = 1e7, MAX_OVERDRIVE_BOOST = 14400;
// END_OF_TIME lies close to the lowest 32-bit int, -2147483648. Subtracting more than 147483648
// from it overflows, so differences need a wider type.
inline constexpr int END_OF_TIME = -2000000000, MAX_DISPATCH_RANK = 9, BEYOND_RECENT_RANGE = 3;
// These are plain pointers to characters: == between two of them compares addresses, so compare
// them as std::string_view.
inline constexpr const char *LANGUAGE_CODE_CHINA_SIM = "zh-CN", *LANGUAGE_CODE_CHINA_TRAD = "zh-TW";

// Owned counts and ranks at which older factories grew.
inline constexpr int FACTORY_LVL_1 = 49, FACTORY_LVL_2 = 99, FACTORY_LVL_3 = 249, FACTORY_LVL_4 = 499,
                     FACTORY_LVL_4_5 = 174, FACTORY_LVL_5 = 999, FACTORY_LVL_5_5 = 299, FACTORY_LVL_6 = 499,
                     FACTORY_LVL_7 = 749, FACTORY_LVL_8 = 999, FACTORY_LVL_9 = 1499;
// The steps rise from 100 to 10000, so a chain of tests with >= has to begin at DINO_LVL_5; begun
// at DINO_LVL_1, it would stop there for 6000 already.
inline constexpr int DINO_LVL_1 = 100, DINO_LVL_2 = 500, DINO_LVL_3 = 2000, DINO_LVL_4 = 5000, DINO_LVL_5 = 10000;
// Each is one below a round count. A test with > 74 first holds at 75, while >= 74 holds one copy
// earlier.
inline constexpr int DINO_FACTORY_LVL_1 = 74, DINO_FACTORY_LVL_2 = 199, DINO_FACTORY_LVL_3 = 499;
inline constexpr int BEYOND_FACTORY_RANK_LVL_1 = 3, BEYOND_FACTORY_RANK_LVL_2 = 6;
inline constexpr int BEYOND_DISPATCH_FACTORY_LVL_1 = 5, BEYOND_DISPATCH_FACTORY_LVL_2 = 10,
                     BEYOND_DISPATCH_FACTORY_LVL_3 = 20, BEYOND_DISPATCH_FACTORY_LVL_4 = 50,
                     BEYOND_DISPATCH_FACTORY_LVL_5 = 100;

// --- Colours

inline constexpr Color COLOR_TIME_CHAMBER_TICKS = Hex(0x660300), COLOR_OF_ZEZ = Hex(0xffeb04),
                       COLOR_OF_BODY_TEXT = {0.9f, 0.9f, 0.9f, 1}, COLOR_EXPLANATION = {0, 1, 1, 1},
                       COLOR_OF_CAN_NOT_BUY = {0.8f, 0.8f, 0.8f, 1}, COLOR_OF_MENU = {0.5f, 0.3f, 0, 1},
                       COLOR_BUY_BTN_DARK = Hex(0x225a46), COLOR_DARKISH_GREY = WHITE,
                       COLOR_BTN_PURCHASE_TOP = {0.54f, 0.78f, 0.255f, 1},
                       COLOR_BTN_PURCHASE_SIDE = {0.36f, 0.45f, 0.125f, 1},
                       COLOR_BTN_PURCHASE_TOP_DISABLED = {0.48f, 0.59f, 0.35f, 1},
                       COLOR_BTN_PURCHASE_SIDE_DISABLED = {0.26f, 0.3f, 0.18f, 1}, COLOR_BAR_NOT_ACTIVE = Hex(0x3c352e),
                       COLOR_MUTAGEN_COLLECT = COLOR_EXPLANATION, COLOR_ORANGE = Hex(0xef7700),
                       COLOR_AQUA = Hex(0x4ae1ff), COLOR_GREY8 = Hex(0x151515), COLOR_GREY4 = Hex(0x0b0b0b),
                       COLOR_REBOOT = Hex(0x25ad40), COLOR_COMPLEXITY_MID = Hex(0x386676),
                       COLOR_DINO_MID = Hex(0x679140), COLOR_BEYOND_MID = Hex(0x4f3a5f),
                       COLOR_SINGULARITY_BRIGHT_TEXT = Hex(0xd2bfe3), COLOR_SINGULARITY_TEXT = Hex(0x8f6cad),
                       COLOR_BTN_DISMISS = Hex(0x2d2d32), COLOR_BTN_RECOMMENDED = {0.2f, 0.8f, 0.2f, 1},
                       COLOR_BTN_BAD = COLOR_BTN_GOOD, COLOR_BTN_PREMIUM = Hex(0x8664a6),
                       COLOR_BTN_AD = {0.25f, 0.5f, 0.15f, 1}, COLOR_BTN_NOADS = Hex(0x7d5b9a),
                       COLOR_PREMIUM = Hex(0xfda3e5), COLOR_TOGGLE_OFF = Hex(0x253034),
                       COLOR_FUTURE_TEXT = Hex(0x704680), COLOR_RANK_UP_CARD_BUTTON = COLOR_BTN_GOOD,
                       COLLECTED_VARADODIZ_BUTTON_ACTIVE = {0.239f, 0.494f, 0.6f, 1};

// As tags and tables name them
inline constexpr Text COLOR_LEVEL_UP_HEX = "B35AFF", COLOR_GREY80_HEX = "CCCCCC", COLOR_GREY50_HEX = "808080",
                      COLOR_GREY32_HEX = "525252", COLOR_GREY24_HEX = "3E3E3E", COLOR_GREY12_HEX = "1F1F1F",
                      COLOR_GREY8_HEX = "151515", COLOR_GREY4_HEX = "0B0B0B", COLOR_REBOOT_HEX = "25AD40",
                      COLOR_BTN_DISMISS_HEX = "#292C33", COLOR_BTN_WARNING_HEX = "#dd0000",
                      COLOR_BTN_GOOD_HEX = "#3bc6e3", COLOR_BTN_PRIMIUM_HEX = "#8664A6",
                      COLOR_BTN_NOADS_HEX = "#7d5b9a", COLOR_COMPLEXITY_MID_HEX = "386676",
                      COLOR_COMPLEXITY_BRIGHT_HEX = "67D7FF", COLOR_DINO_MID_HEX = "679140",
                      COLOR_DINO_BRIGHT_HEX = "C0FF90", COLOR_BEYOND_MID_HEX = "4F3A5F",
                      COLOR_BEYOND_BRIGHT_HEX = "a463ff", COLOR_COMMON_HEX = "333333", COLOR_COMMON_TEXT_HEX = "B2A18A",
                      COLOR_RARE_TEXT_HEX = "1F1F1F", COLOR_EPIC_TEXT_HEX = "1F1F1F", COLOR_PREMIUM_HEX = "FDA3E5",
                      COLOR_FUTURE_TEXT_HEX = "704680", COLOR_RANK_UP_HEX = "00E2FF";

// The kinds of bodies in the Beyond
inline constexpr Text COLOR_CELESTBODY_HEX = "#afc356", COLOR_STAR_HEX = "#7ec1f0", COLOR_TERAPLANET_HEX = "#44a08a",
                      COLOR_MOON_HEX = "#fdc645", COLOR_ASTEROID_HEX = "#e6847a", COLOR_GASPLANET_HEX = "#53c487",
                      COLOR_ICEPLANET_HEX = "#5cecf7", COLOR_DWARFPLANET_HEX = "#e0961f",
                      COLOR_OORTCLOUD_HEX = "#e7a4da", COLOR_COMET_HEX = "#7671c3", COLOR_INTERSTELLAR = "#7791c4",
                      COLOR_MAIN_SEQUENCE = "#ffd946", COLOR_LATE_STAGE = "#ffa75b", COLOR_EXOPLANET = "#9eb1bd",
                      COLOR_GIANT = "#d584ad", COLOR_EARTHLIKE = "#66aee6", COLOR_NEBULA = "#b579d9",
                      COLOR_PLANETARY = "#ea8d67", COLOR_SUPERNOVA = "#9cc5fd", COLOR_DIFFUSE = "#ee4d8d",
                      COLOR_BLACK_HOLE = "#f77a6b", COLOR_MILKY_WAY = "#957fc2", COLOR_CLUSTER = "#9db9c0",
                      COLOR_GALAXY = "#c0bb9d", COLOR_SPIRAL = "#c39074", COLOR_SATELLITE = "#778d80",
                      COLOR_SUPERCLUSTER = "#7da6b0", COLOR_SUPERSTRUCTURE = "#7f98bb", COLOR_ELIPTICAL = "#bb7fb0",
                      COLOR_VOID = "#AA8BE8", COLOR_UNIVERSE = "#cfcce7", COLOR_QUANTUM = "#f6f779",
                      COLOR_GENESIS = "#ff7979", COLOR_TERMINUS = "#ff7979";

}   // namespace game::Constants

namespace game::TextDef {

// "Generates " ends with a space so that the next words can be joined on directly; the other two
// have none. All three are fixed English text, not terms to look up.
inline constexpr const char *LIFE_EXPLANATION = "Generates ", *GAME_SPEED = "Simulation Speed",
                            *IDLE_BACKGROUND = "Background Idle Capacity";
// The tags around an achievement's title.
inline constexpr const char *FMT_ACH_TITLE_OPEN = "<size=160%><font=\"Quicksand\">",
                            *FMT_ACH_TITLE_CLOSED = "</font></size>";

}   // namespace game::TextDef
