#pragma once

namespace engine {

// Plain operations on ids, paths and words of files. Texts that a player reads are cased by their language instead.
// Of ASCII letters only, and in every language of the desktop: in Turkish, "i" is no small "I".
std::string ToLower(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator);   // empty pieces stay
std::string ReplaceAll(std::string text, std::string_view searched, std::string_view replacement);

// For hash maps with texts as keys, which are then found by string_view and literals without making a string.
struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

// Texts that a player reads or writes are counted and cut in characters, never in bytes.
size_t CharacterCount(std::string_view text);
std::string_view FirstCharacters(std::string_view text, size_t count);
// Turns a text into the Unicode numbers of its characters, and back.
std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);

}   // namespace engine
