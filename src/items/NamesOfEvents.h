#pragma once

#include "core/SoundId.h"
#include "items/ItemLiterals.h"

// The names of single events that the whole game knows. Each was made for one event and then used by all. Whatever else
// an event has of its own stands in its folder.
namespace game::NamesOfEvents {

// Terms. All languages have them under these names.
constexpr const char* DIED_OUT = "lte_extinction_extinct";   // shown in place of a generator's price
constexpr const char* SPECIES_DIED_OUT = "lte_extinction_species_extinct";
constexpr const char* OUTGROWN = "lte_fetus_baby_done";   // shown in place of a generator's price
constexpr const char* BANK_IS_EMPTY = "lte_extinction";
constexpr const char* YEARS_AGO = "lte_extinct_mya";
constexpr const char* YEARS_FROM_NOW = "lte_extinct_myl";
constexpr const char* TODAY = "lte_extinct_present_day";
constexpr const char* SOURCES_OF_INCOME = "lte_math_r_statistics";
constexpr const char* SHOOTING_STARS = "lte_atmos_r_shooting_stars";
constexpr const char* BADGE_LEVEL = "ach_badge_telvorn_boost1";

// Plays in the events' scene when it has no event to show.
constexpr SoundId MUSIC_WITHOUT_EVENT = "bgmLteFungi"_sound;

// Items in players' saves; badges from bronze to gold.
inline constexpr std::array FUNGI_BADGES = {"ach_badge_fungi"_id, "ach_badge_fungi_2"_id, "ach_badge_fungi_3"_id};
inline constexpr std::array TELESCOPE_BADGES = {"ach_badge_telvorn"_id, "ach_badge_telvorn_2"_id,
                                                "ach_badge_telvorn_3"_id};
constexpr const char* FUNGI_FINISHED = "event_fungi";

}   // namespace game::NamesOfEvents
