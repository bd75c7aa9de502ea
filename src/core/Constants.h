#pragma once

#include "core/BigNumber.h"
#include "core/ConstantColors.h"
#include "core/Version.h"
#include "engine/base/Lasting.h"

namespace game {

enum class APPLICATION_MODE : int { PRODUCTION, DEBUG, BETA, ALPHA };

namespace Constants {

// --- The program

// The version from CMakeLists.txt: in the form of saves and servers, with "_" for ".", and in the form that people
// read.
extern const char* const VERSION;
std::string ReadableVersion();
std::string CheckOperatingSystemRaw();   // how the system describes itself: "Linux 6.12"
inline Version ParseVersionNumber(std::string_view text) { return Version::Parse(text); }

// The setting "mode": how much developers and testers see besides the game.
APPLICATION_MODE mode();
inline bool IsProduction() { return mode() == APPLICATION_MODE::PRODUCTION; }

// --- Limits

inline constexpr float PRESTIGE_SPEED = 0.01f;
inline constexpr int PRIMARY_LOCK_LEVEL = 6;
inline constexpr int DINO_RANKS = 50, DINO_MAX_PRESTIGE = 10;   // a prestige begins the ranks anew
inline constexpr int MAX_CARD_RANK = 20;

// --- Switches that change while the game runs. None is saved.

// How much everything produces.
inline engine::Lasting<double> PRODUCTION_RATE = 1;
inline engine::Lasting<float> BOOST_PRODUCTION = 0;   // added by an ad boost: 1, or 3 with hours of boost left

// For testers, tuning and automated play.
inline engine::Lasting<BigNumber> DEBUG_TIME_SCALE = 1;
inline constexpr double MAX_DEBUG_TIME_SCALE = 1e10;   // countdowns and clocks go no faster than this
inline engine::Lasting<BigNumber> ALPHA_TIME_SCALE = 1;
inline engine::Lasting<int> EDITOR_PRIMARY_LOCK_LEVEL = PRIMARY_LOCK_LEVEL;
inline engine::Lasting<bool> ZUR_DEBUG_OVERRIDE = false;            // debug tools in a production build
inline engine::Lasting<bool> OVERRIDE_ZUR_DEBUG_OVERRIDE = false;   // the debug tools were switched off, and stay off
inline engine::Lasting<bool> DEBUG_CONSOLE_ON = false;
inline engine::Lasting<bool> SkipMissions = false, AutoClaimMissions = false;
inline engine::Lasting<bool> DisableBadgeBoost = false;

// Switches for what is shown.
inline engine::Lasting<bool> BORING_MODE = false;   // no fades, drifts and bursts of currency
inline engine::Lasting<bool> SkipCutscenes = false, AlwaysShowAllCutscenes = false;
inline engine::Lasting<bool> AllowRealityRebootWelcomeBackCutscene = true;
inline engine::Lasting<bool> AlwaysShowEarningsPerSec = false;
inline engine::Lasting<bool> ignoreCostValueSort =
    true;                                              // the store ranks by income alone, not by income for the price
inline engine::Lasting<bool> PROMO_OVERRIDE = false;   // the promotion mode

}   // namespace Constants

}   // namespace game
