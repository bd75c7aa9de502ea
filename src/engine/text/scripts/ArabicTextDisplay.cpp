/*
 * Answers, by language code or by the characters themselves, whether a text needs more than plain
 * glyphs in a row, and offers two conversions: composing marks in UTF-8 and turning numbers around
 * in decoded text. The functions keep no state.
 */
#include "engine/text/scripts/ArabicTextDisplay.h"

#include <unicode/normalizer2.h>

#include "engine/base/Text.h"
#include "engine/text/scripts/IndicShaper.h"

namespace engine {

bool IsLanguage(std::string_view code, std::string_view language) {
    // Cuts "ar-EG" down to "ar"; a code without a region stays whole. The check for an empty
    // language keeps it from matching an empty code.
    return !language.empty() && ToLower(code.substr(0, code.find_first_of("-_"))) == ToLower(language);
}

bool ArabicTextDisplay::NeedsDisplayProcessing(std::string_view code) {
    return IsArabicLanguage(code) || IndicShaper::IsPreShapedLanguage(code) || IsVietnameseLanguage(code);
}

bool ArabicTextDisplay::ContainsArabic(std::u32string_view text) {
    return std::ranges::any_of(text, [](char32_t code) {
        return (code >= 0x620 && code <= 0x64a) || (code >= 0x66e && code <= 0x6d3) ||
               (code >= 0xfb50 && code <= 0xfdff) || (code >= 0xfe70 && code <= 0xfefc);
    });
}

bool ArabicTextDisplay::HasCombiningMarks(std::u32string_view text) {
    return std::ranges::any_of(text, [](char32_t code) { return code >= 0x300 && code <= 0x36f; });
}

bool ArabicTextDisplay::IsArabicIndicDigit(char32_t code) {
    return (code >= 0x660 && code <= 0x669) || (code >= 0x6f0 && code <= 0x6f9);
}

bool ArabicTextDisplay::IsNumberSeparator(char32_t code) {
    return code == ',' || code == '.' || code == 0x66b || code == 0x66c;
}

bool ArabicTextDisplay::NeedsShaping(std::u32string_view text) {
    return ContainsArabic(text) || IndicShaper::HasIndic(text) || HasCombiningMarks(text);
}

std::string ArabicTextDisplay::Composed(std::string_view text) {
    std::string composed;
    icu::StringByteSink sink(&composed);
    UErrorCode error = U_ZERO_ERROR;
    if (const auto* form = icu::Normalizer2::getNFCInstance(error))
        form->normalizeUTF8(0, {text.data(), int32_t(text.size())}, sink, nullptr, error);
    // If ICU reports an error, the text comes back as it was, not half composed.
    return U_SUCCESS(error) ? composed : std::string(text);
}

std::u32string ArabicTextDisplay::KeepArabicIndicNumbersLeftToRight(std::u32string text) {
    auto isDigitAt = [&](size_t at) { return at < text.size() && IsArabicIndicDigit(text[at]); };
    for (size_t first = 0; first < text.size(); ++first) {
        if (!isDigitAt(first)) continue;
        // A separator belongs to the number only if a digit follows it. With Arabic-Indic digits,
        // "12,5." has its first four characters reversed to "5,21" and the full stop stays put.
        // The digit test at end + 1 comes first because it also proves that text[end] exists.
        size_t end = first + 1;
        while (isDigitAt(end) || (isDigitAt(end + 1) && IsNumberSeparator(text[end]))) ++end;
        std::reverse(&text[first], &text[end]);
        first = end;
    }
    return text;
}

}   // namespace engine
