#pragma once

namespace engine {

// Whether a language code is this language or one of its regions, such as "ar-EG"; case doesn't count.
bool IsLanguage(std::string_view code, std::string_view language);

// Tells whether a text needs more than one glyph for each character, from left to right. Labels find that out by
// themselves, so texts are stored and handed on in reading order.
namespace ArabicTextDisplay {

inline bool IsArabicLanguage(std::string_view code) { return IsLanguage(code, "ar"); }
inline bool IsVietnameseLanguage(std::string_view code) { return IsLanguage(code, "vi"); }
bool NeedsDisplayProcessing(std::string_view code);

bool ContainsArabic(std::u32string_view text);   // only letters count, no marks or digits
bool HasCombiningMarks(std::u32string_view text);
bool IsArabicIndicDigit(char32_t code);
bool IsNumberSeparator(char32_t code);
bool NeedsShaping(std::u32string_view text);

// Letters and their combining marks as single characters, where Unicode has such characters.
std::string Composed(std::string_view text);

// For a display that draws all characters from the right: turns each number around, with the separators inside it.
std::u32string KeepArabicIndicNumbersLeftToRight(std::u32string text);

}   // namespace ArabicTextDisplay

}   // namespace engine
