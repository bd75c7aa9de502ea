#pragma once

#include "engine/text/scripts/ArabicTextDisplay.h"
#include "text/Localization.h"

// Upper and lower case by the rules of the game's language, whatever the computer's language is. Turkish and Azeri have
// an i with a dot and one without, each in both cases.
namespace game::LocalizedCase {

std::string ToUpperLocalized(std::string_view text);
std::string ToLowerLocalized(std::string_view text);
std::string CapitalizeFirstLocalized(std::string_view text);
std::string ToTitleCaseLocalized(std::string_view text);   // words in capitals stay as they are

using engine::IsLanguage;
inline bool UsesTurkishI(std::string_view code) { return IsLanguage(code, "tr") || IsLanguage(code, "az"); }

}   // namespace game::LocalizedCase
