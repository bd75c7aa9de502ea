#pragma once

#include <unicode/unistr.h>

inline std::string ToUtf8(std::span<const char32_t> text) {
    std::string result;
    icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), int32_t(text.size()))
        .toUTF8String(result);
    return result;
}
