#pragma once

#include "text/NumberFormat.h"

// Small changes to texts that are already translated: capital letters, colours, inserts.
namespace game::Utility {

std::string CapitalizeFirstLetter(std::string_view text);
std::string CapitalizeAllLetter(std::string_view text);
std::string Highlighted(std::string_view text);   // in the colour of names and values inside a sentence
// A text from outside, such as a name or a path, shown as it stands: neither terms nor tags in it have a meaning.
std::string Verbatim(std::string_view text);

// Fills "{0}", "{1}" ... and says so in the text when that fails.
std::string TryFormatString(std::string_view translated, std::span<const FormatArgument> inserts);
template <class... Inserts>
std::string TryFormatString(std::string_view translated, const Inserts&... inserts) {
    const std::array<FormatArgument, sizeof...(inserts)> all{FormatArgument(inserts)...};
    return TryFormatString(translated, std::span<const FormatArgument>(all));
}

std::string KeepIconsWithAmounts(std::string text);   // each icon stays on one line with the amount after it

double StringToDouble(std::string_view text);   // reads a number as the current language writes it; 0 for anything else

// Replaces "{0}", "{1}" ..., or "{A}" and "{a}", "{B}" and "{b}" ..., counted from `firstIndex`. Unlike a format, this
// leaves unknown placeholders as they are.
enum class PatternSequences : int { SequenceNumbers, SequenceEnglishLetters };
std::string ReplacePatternSequenceTerms(std::string text, PatternSequences sequence, int firstIndex,
                                        std::span<const std::string> replacements);

}   // namespace game::Utility
