#pragma once

#include <unicode/unistr.h>

namespace game {

// Turns the game's texts into ICU's, and back.
inline icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
}

inline std::string Narrow(const icu::UnicodeString& text) {
    std::string narrow;
    return text.toUTF8String(narrow);
}

}   // namespace game
