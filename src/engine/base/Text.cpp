/*
 * Works on texts as UTF-8 bytes. Changing case and trimming touch ASCII bytes alone, which leaves
 * all other letters whole, since no byte of a longer UTF-8 character is an ASCII one. Counting and
 * cutting look for the first byte of each character, and ICU converts to code points and back.
 */
#include "engine/base/Text.h"

#include <unicode/unistr.h>

namespace engine {

static char LowerOf(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

std::string ToLower(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), LowerOf);
    return lower;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, LowerOf, LowerOf);
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view SPACE = " \t\r\n";
    size_t first = text.find_first_not_of(SPACE);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(SPACE) - first + 1);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    // Runs once more when start equals the size, so "a,b," gives "a", "b" and "", and an empty
    // text gives one empty piece.
    for (size_t start = 0, end; start <= text.size(); start = end + 1) {
        end = std::min(text.find(separator, start), text.size());
        pieces.emplace_back(text.substr(start, end - start));
    }
    return pieces;
}

std::string ReplaceAll(std::string text, std::string_view searched, std::string_view replacement) {
    if (searched.empty()) return text;
    // The search goes on behind the replacement, so replacing "a" by "aa" comes to an end.
    for (size_t place = 0; (place = text.find(searched, place)) != std::string::npos; place += replacement.size()) {
        text.replace(place, searched.size(), replacement);
    }
    return text;
}

namespace {
// In UTF-8, the bytes that continue a character have the form 10xxxxxx.
bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }
}   // namespace

size_t CharacterCount(std::string_view text) { return size_t(std::ranges::count_if(text, BeginsCharacter)); }

std::string_view FirstCharacters(std::string_view text, size_t count) {
    for (size_t i = 0; i < text.size(); ++i) {
        // The count falls only at first bytes, so the cut never splits a character: two characters
        // of "äöü" end before byte 4.
        if (BeginsCharacter(text[i]) && count-- == 0) return text.substr(0, i);
    }
    return text;
}

std::u32string Decode(std::string_view text) {
    icu::UnicodeString units = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
    std::u32string characters;
    // ICU counts in UTF-16 units; moveIndex32 steps over both halves of a surrogate pair.
    for (int32_t i = 0; i < units.length(); i = units.moveIndex32(i, 1)) characters += char32_t(units.char32At(i));
    return characters;
}

std::string Encode(std::u32string_view characters) {
    std::string text;
    icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(characters.data()), int32_t(characters.size()))
        .toUTF8String(text);
    return text;
}

}   // namespace engine
