/*
 * Replaces whole syllables by the forms listed for them in a table. Classify sorts characters into
 * kinds, NextSyllable uses these to find where a syllable ends, and Shape looks each syllable up
 * in what ParseTable has read.
 */
#include "engine/text/scripts/IndicShaper.h"

#include "engine/base/Text.h"
#include "engine/text/scripts/ArabicTextDisplay.h"

namespace engine::IndicShaper {

using enum Cls;

bool IsPreShapedLanguage(std::string_view code) {
    return std::ranges::any_of(Scripts, [&](const Script& script) { return IsLanguage(code, script.Language); });
}

const Script* ScriptOf(std::u32string_view text) {
    // The baht sign lies in the Thai block but is a currency sign, so a price alone doesn't make a
    // text Thai.
    constexpr char32_t BAHT = 0xe3f;
    for (char32_t code : text) {
        for (const Script& script : Scripts)
            if (script.Contains(code) && code != BAHT) return &script;
    }
    return nullptr;
}

Cls Classify(char32_t code) {
    struct Range {
        char32_t first, last;
        Cls kind;
    };
    constexpr Range RANGES[] = {{0x900, 0x903, Modifier},  {0x904, 0x914, Vowel},     {0x915, 0x939, Consonant},
                                {0x93a, 0x93b, Matra},     {0x93c, 0x93c, Nukta},     {0x93e, 0x94c, Matra},
                                {0x94d, 0x94d, Virama},    {0x94e, 0x94f, Matra},     {0x950, 0x950, Vowel},
                                {0x951, 0x954, Modifier},  {0x955, 0x957, Matra},     {0x958, 0x95f, Consonant},
                                {0x960, 0x961, Vowel},     {0x962, 0x963, Matra},     {0x972, 0x977, Vowel},
                                {0x978, 0x97f, Consonant}, {0xe01, 0xe2e, Consonant}, {0xe31, 0xe31, Matra},
                                {0xe33, 0xe3a, Matra},     {0xe47, 0xe4e, Matra},     {0x200c, 0x200d, Joiner}};
    // Finds the first range that doesn't end before the code, so the ranges must stay sorted and
    // apart. 0x93d lands on the range from 0x93e, lies before its start and is Other.
    const Range* range = std::ranges::lower_bound(RANGES, code, {}, &Range::last);
    return range != std::end(RANGES) && code >= range->first ? range->kind : Other;
}

Unit NextSyllable(std::u32string_view text, size_t start) {
    size_t at = start;
    auto takes = [&](Cls kind) {
        bool isNext = at < text.size() && Classify(text[at]) == kind;
        at += isNext;
        return isNext;
    };
    // A character that can't begin a syllable, such as a stray vowel sign, goes alone, and Shape
    // then copies it without a lookup.
    if (!takes(Consonant) && !takes(Vowel)) return {start + 1, false};
    // A virama ties the next consonant to the one before.
    do {
        takes(Nukta);
        // Consonant, virama, consonant, as in 0x915 0x94d 0x937, is one syllable of three
        // characters. A virama with no consonant after it still belongs to the syllable and ends
        // the loop.
        if (!takes(Virama)) break;
        takes(Joiner);
    } while (takes(Consonant));
    while (takes(Matra) || takes(Nukta)) continue;
    while (takes(Modifier)) continue;
    return {at, true};
}

Table ParseTable(std::string_view tsv) {
    Table table;
    for (std::string& line : Split(tsv, '\n')) {
        line.erase(line.find_last_not_of('\r') + 1);
        size_t tab = line.find('\t');
        // Lines without a tab or with nothing before it are skipped; when a key comes twice, the
        // later line wins.
        if (tab != 0 && tab != line.npos) table[Decode(line.substr(0, tab))] = Decode(line.substr(tab + 1));
    }
    return table;
}

std::u32string Shape(std::u32string_view text, const Table& table) {
    std::u32string shaped;
    for (size_t start = 0; start < text.size();) {
        auto [end, isSyllable] = NextSyllable(text, start);
        std::u32string_view unit = text.substr(start, end - start);
        auto listed = isSyllable ? table.find(unit) : table.end();
        // A syllable that isn't listed is copied unchanged.
        shaped += listed == table.end() ? unit : listed->second;
        start = end;
    }
    return shaped;
}

}   // namespace engine::IndicShaper
