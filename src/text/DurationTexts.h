#pragma once

#include "core/BigTimeSpan.h"

// Durations as the player reads them.
namespace game::Utility {

std::string FormatTimeSeconds(double seconds);       // "1:02:05"
std::string FormatTimeSpan(engine::Duration span);   // "1:02:05"
std::string FormatTimeWords(double seconds);         // "2 Days, 3 Hours"
// A duration to put in for "{0}" in the text of this term, in the grammatical case that the language wants there: "in 2
// Tagen, 3 Stunden".
std::string FormatTimeWordsIn(std::string_view term, double seconds);
// The same down to minutes: "2 days 3 hours 5 minutes".
std::string FormatTimeToTheMinuteIn(std::string_view term, double seconds);
std::string FormatTimeExtraShort(double seconds);       // "2d 3h"
std::string FormatTimeShort(const BigTimeSpan& time);   // "2d3h0m5s"; "0.25s" for less than a second
std::string FormatTimeShort(double seconds);
std::string FormatTimeMid(const BigTimeSpan& time);   // up to four units, in the longer words of translators
std::string FormatTimeMid(double seconds);

}   // namespace game::Utility
