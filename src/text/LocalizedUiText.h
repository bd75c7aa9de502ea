#pragma once

#include "text/Localization.h"

// The texts of terms, as the player reads them now.
namespace game::LocalizedUiText {

inline const std::string& Get(std::string_view term) { return localization().Get(term); }
std::string GetOrWords(const std::string& words);   // the words as they stand if they are no term

// The text of the term with "{0}", "{1}" and so on filled in, in the plural form for the first argument that is a
// number. A name that begins a sentence gets a capital.
std::string Format(std::string_view term, std::span<const FormatArgument> arguments);
template <class... Arguments>
std::string Format(std::string_view term, const Arguments&... arguments) {
    const std::array<FormatArgument, sizeof...(arguments)> all{FormatArgument(arguments)...};
    return Format(term, std::span<const FormatArgument>(all));
}

// The task of a mission: its action ("tap", "buy") and the target.
std::string Mission(std::string_view action, std::string_view target, bool forceNewline, bool highlight);

}   // namespace game::LocalizedUiText
