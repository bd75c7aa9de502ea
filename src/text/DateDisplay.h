#pragma once

#include "engine/base/Time.h"

// Dates as the player's language writes them: short, without the weekday, always in the Gregorian calendar. The caller
// decides on the time zone.
namespace game::DateDisplay {

// The patterns of one language, in ICU's letters: "d. MMMM y", "d. MMM y", "HH:mm".
struct Patterns {
    std::string longDate, shortDate, shortTime;
};
const Patterns& Format(std::string_view languageCode);

std::string Date(engine::TimePoint date, std::string_view languageCode);
std::string Date(engine::TimePoint date);
std::string DateAndTime(engine::TimePoint date, std::string_view languageCode);
std::string DateAndTime(engine::TimePoint date);

std::string Write(engine::TimePoint date, std::string_view pattern, std::string_view languageCode);

// Takes one kind of token, such as all "y", out of a pattern, with the separators that belong to it. Texts in quotes
// are separators where they name the token's unit, such as the "г." after a Russian year.
std::string RemoveToken(std::string_view pattern, char token, bool quotedTextSeparates);

}   // namespace game::DateDisplay
