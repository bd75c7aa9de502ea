#pragma once

#include "core/BigTimeSpan.h"

// Durations and rates in the current language: "1h 5m", "20/s". Each call uses the language of that moment.
namespace game::LocalizedTime {

// The words after numbers of days, hours and so on.
struct Units {
    std::string Days, DayOne, Hours, Minutes, Seconds;
    std::string Separator;                       // between two parts
    std::string PerSecond, PerMinute, PerHour;   // right after a number
    std::string NumberUnitSeparator{};
};

const Units& Compact();
const Units& Full();           // the translators' words; the compact ones where these are missing
const Units& OfCountdowns();   // Compact or Full, by language

inline const std::string& PerSecond() { return Compact().PerSecond; }
inline const std::string& PerMinute() { return Compact().PerMinute; }
inline const std::string& PerHour() { return Compact().PerHour; }

// The largest `maxParts` units, without the empty ones before them; smaller units are cut, not rounded. With
// `roundSeconds`, seconds are rounded up to the next ten, so that the text doesn't change every second.
std::string Format(double totalSeconds, int maxParts, bool roundSeconds = false, bool useFull = false);
std::string Format(const BigTimeSpan& time, int maxParts, std::string_view separator, const Units& units = Compact());

// Durations in full words by the rules of the language: "4 Stunden, 40 Minuten". If a duration is put into the text of
// a term, the line "case" below that text names the grammatical case: the German "in {0}" wants the "dative".
enum class Unit { Year, Day, Hour, Minute, Second };
struct Measure {
    BigNumber count;
    Unit unit;
};
std::string InWords(const std::vector<Measure>& parts, std::string_view inTerm = "");

// The text of a running countdown: its two largest units. Japanese and Korean labels show the units smaller than the
// digits.
std::string FormatCountdown(double seconds);
// The text of a running countdown without any tags, for use inside a sentence.
std::string FormatCountdownInline(double seconds, int maxParts = 2);

}   // namespace game::LocalizedTime
