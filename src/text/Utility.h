#pragma once

#include "core/BigTimeSpan.h"
#include "text/NumberFormat.h"

// Texts that many screens need.
namespace game::Utility {

// --- Durations

std::string FormatTimeSeconds(double seconds);       // "1:02:05"
std::string FormatTimeSpan(engine::Duration span);   // the same
std::string FormatTimeWords(double seconds);         // "2 Days, 3 Hours"
// The same for "{0}" in the text of this term, in the case that a language wants there: "in 2 Tagen, 3 Stunden".
std::string FormatTimeWordsIn(std::string_view term, double seconds);
std::string FormatTimeExtraShort(double seconds);       // "2d 3h"
std::string FormatTimeShort(const BigTimeSpan& time);   // "2d3h0m5s"; "0.25s" for less than a second
std::string FormatTimeShort(double seconds);
std::string FormatTimeMid(const BigTimeSpan& time);   // the same in the longer words of translators
std::string FormatTimeMid(double seconds);

// --- Words

std::string CapitalizeFirstLetter(std::string_view text);
std::string CapitalizeAllLetter(std::string_view text);
std::string Highlighted(std::string_view text);   // in the colour of names and values inside a sentence
// A text from outside, such as a name or a path, as it stands: it is no term, and what looks like a tag is none.
std::string Verbatim(std::string_view text);

// Fills "{0}", "{1}" ... and says so in the text when that can't be done.
std::string TryFormatString(std::string_view translated, std::span<const FormatArgument> inserts);
template <class... Inserts>
std::string TryFormatString(std::string_view translated, const Inserts&... inserts) {
    const std::array<FormatArgument, sizeof...(inserts)> all{FormatArgument(inserts)...};
    return TryFormatString(translated, std::span<const FormatArgument>(all));
}

double StringToDouble(std::string_view text);   // as the current language writes numbers; 0 for anything else

// Replaces "{0}", "{1}" ..., or "{A}" and "{a}", "{B}" and "{b}" ..., counted from `firstIndex`. Unlike a format, it
// leaves alone what it doesn't know.
enum class PatternSequences : int { SequenceNumbers, SequenceEnglishLetters };
std::string ReplacePatternSequenceTerms(std::string text, PatternSequences sequence, int firstIndex,
                                        std::span<const std::string> replacements);

}   // namespace game::Utility
