#pragma once

#include "core/BigNumber.h"
#include "engine/base/Time.h"

namespace game {

// A span of time without an end: the time until a price can be paid may be too long for a Duration. The span is split
// into units for reading, in whole seconds unless it was made from a Duration.
struct BigTimeSpan {
    BigNumber days;   // negative for a negative span; the smaller units count up from there
    int hours = 0, minutes = 0, seconds = 0, milliseconds = 0;

    static BigTimeSpan FromSeconds(BigNumber seconds);
    static BigTimeSpan From(engine::Duration duration);

    BigNumber TotalHours() const { return days * 24 + hours; }
    BigNumber TotalMinutes() const { return TotalHours() * 60 + minutes; }
    BigNumber TotalSeconds() const { return TotalMinutes() * 60 + seconds; }

    // --- For tests and tools

    // The sum, cut to so many days.
    static engine::Duration AddTimeSpanWithMaxDays(engine::Duration span, engine::Duration added, int maxDays);
};

// The terms of the units in running text.
namespace TimeUnitConstants {
inline constexpr const char* k_Translation_UnitSecond = "w_sec";
inline constexpr const char* k_Translation_Unit_Years = "w_time_years";
inline constexpr const char* k_Translation_Unit_Days = "w_time_days";
inline constexpr const char* k_Translation_Unit_Hours = "w_time_hours";
inline constexpr const char* k_Translation_Unit_Minutes = "w_time_mins";
inline constexpr const char* k_Translation_Unit_Seconds = "w_time_seconds";
}   // namespace TimeUnitConstants

namespace BigDoubleUtil {

std::string FormatSeconds(const BigTimeSpan& span);   // "5:09", "25:03:09"
inline std::string FormatTimeSeconds(BigNumber seconds) { return FormatSeconds(BigTimeSpan::FromSeconds(seconds)); }
std::string FormatSecondsDHMS(BigNumber seconds);   // "3d:04h:05m:06s"

}   // namespace BigDoubleUtil

}   // namespace game
