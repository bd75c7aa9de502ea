#pragma once

// The syllables of Devanagari and Thai.
namespace engine::IndicShaper {

struct Script {
    std::string_view Language;
    char32_t First, Last;
    char32_t Probe;   // a font that has this character can draw the script

    bool Contains(char32_t code) const { return code >= First && code <= Last; }
};
constexpr Script Scripts[] = {{"hi", 0x900, 0x97f, 0x915}, {"th", 0xe00, 0xe7f, 0xe01}};

bool IsPreShapedLanguage(std::string_view code);
// The script of the first character which has one. The sign of the baht stands in texts of any script, and doesn't
// count.
const Script* ScriptOf(std::u32string_view text);
inline bool HasIndic(std::u32string_view text) { return ScriptOf(text) != nullptr; }

enum class Cls { Other, Consonant, Vowel, Nukta, Virama, Matra, Modifier, Joiner };
Cls Classify(char32_t code);

struct Unit {
    size_t end;
    bool isSyllable;   // false for a single character
};
Unit NextSyllable(std::u32string_view text, size_t start);

// The characters that stand for whole syllables in a font that has such. The game's fonts need no table.
using Table = std::map<std::u32string, std::u32string, std::less<>>;
Table ParseTable(std::string_view tsv);   // each line is a syllable, a tab, and the characters that stand for it
std::u32string Shape(std::u32string_view text, const Table& table);

}   // namespace engine::IndicShaper
