#pragma once

#include "text/Localization.h"

// The texts of terms, as the player reads them now.
namespace game::LocalizedUiText {

inline const std::string& Get(std::string_view term) { return localization().Get(term); }

// The text of the term with "{0}", "{1}" and so on filled in.
template <class... Arguments>
std::string Format(std::string_view term, const Arguments&... arguments) {
    return FormatText(Get(term), arguments...);
}

// What a mission asks for: its action ("tap", "buy") done to a target.
std::string Mission(std::string_view action, std::string_view target, bool forceNewline, bool highlight);

}   // namespace game::LocalizedUiText
