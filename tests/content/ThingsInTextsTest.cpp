/*
 * Loads the game's texts in English and in each translated language, and checks that a translation
 * names no other thing than its English does. The English is searched once for things of several
 * kinds, such as planets, animals or units of time, which gives a list of mentions for each kind.
 * For each language the names of those things are then gathered from its own texts, or from ICU
 * for units, and each mention is held against them. Kinds are never mixed, so an animal named in
 * place of a planet goes unnoticed.
 */
#include <gmock/gmock.h>

#include <unicode/measfmt.h>
#include <unicode/measunit.h>
#include <unicode/measure.h>
#include <unicode/uchar.h>

#include "items/ItemRows.h"
#include "text/IcuText.h"
#include "text/Localization.h"
#include "text/TermFiles.h"

using namespace game;

namespace {

using Terms = std::unordered_map<std::string, std::string>;
using Names = std::vector<std::u32string>;

// The callback answers whether the term was new. A second text for the same term leaves the first
// in place and hands false to the reader.
Terms TermsIn(std::string_view code) {
    Terms terms;
    ReadTermFiles(code,
                  [&](const std::string& term, const std::string& text) { return terms.emplace(term, text).second; });
    return terms;
}

// Works on whole code points, one for one, so the length stays the same. Two kinds of curly
// apostrophe become the plain one, or the same name typed with another apostrophe would not be
// found.
std::u32string Lower(std::string_view text) {
    std::u32string lower = engine::Decode(text);
    for (char32_t& letter : lower)
        letter = letter == U'’' || letter == U'ʼ' ? U'\'' : char32_t(u_tolower(UChar32(letter)));
    return lower;
}

// Never returns an empty list, so that front() may be called on the result. A separator at the end
// leaves an empty last word: "Moon, Mars!" gives "Moon", "Mars" and "".
std::vector<std::string> WordsOf(std::string_view english) {
    std::vector<std::string> words(1);
    for (char letter : english) {
        if (std::isalnum((unsigned char)letter)) words.back() += letter;
        else if (!words.back().empty()) words.emplace_back();
    }
    return words;
}

// Things of one kind by their English names, each with the terms that call it so.
struct Kind {
    // The keys are in small letters, as ThingIn looks them up.
    std::unordered_map<std::string, std::set<std::string>> things;
    // Whether every translation keeps the word at this place of a text.
    std::function<bool(const std::vector<std::string>& words, size_t at)> isKept;
    std::function<Names(std::string_view language, const std::string& thing)> namesIn = {};   // besides the terms

    std::string ThingIn(std::string word) const {   // in small letters
        // The word is tried as it stands first, so a name that ends in s itself, such as "venus",
        // is found before its s could be cut.
        if (!things.contains(word) && word.ends_with('s')) word.pop_back();
        return things.contains(word) ? word : "";
    }
};

// In the singular, as texts may speak of one or more.
std::string Singular(const std::string& name) {
    // The same plain cut as in ThingIn, so the two meet even where it is no real singular:
    // "Butterflies" is kept as "butterflie", and "butterflies" in a text is cut to that too.
    std::string singular = engine::ToLower(name);
    if (singular.ends_with('s') && !singular.ends_with("us")) singular.pop_back();   // an octopus is one
    return singular;
}

// A capital tells the name from the common word: "Moon" has to be kept, "moon" need not be.
bool IsName(const std::vector<std::string>& words, size_t at) { return std::isupper((unsigned char)words[at][0]) != 0; }

Kind PlanetsAndDinosaurs(const Terms& english) {
    Kind kind{{}, IsName};
    for (const char* rows : {"trees/beyond/10_bodies.txt", "trees/dinosaurs/10_life.txt"})
        for (const ItemDefinition& item : LoadedItemRows(rows)) {
            // "The Moon" becomes "moon", since texts are compared word by word and the article
            // would make it two words.
            std::string name = engine::ToLower(item.title.starts_with("The ") ? item.title.substr(4) : item.title);
            // Only titles of a single word are taken. For "black hole" the first word is "black",
            // which differs from the whole, so it is passed over.
            if (WordsOf(name).front() == name) kind.things[name].insert(item.type);
        }
    // Other terms whose whole English text is such a name are added too, so that their
    // translations count as further names of the thing.
    for (const auto& [term, text] : english)
        if (auto thing = kind.things.find(engine::ToLower(text)); thing != kind.things.end())
            thing->second.insert(term);
    return kind;
}

// A term that the English lacks throws here, so a renamed term fails the test instead of dropping
// out of it. Terms with the same singular share one thing.
Kind CalledBy(std::initializer_list<const char*> terms, const Terms& english) {
    Kind kind{{}, [](const auto&, size_t) { return true; }};
    for (const char* term : terms) kind.things[Singular(english.at(term))].insert(term);
    return kind;
}

// The names in texts are those of the game's own terms, so that nobody keeps a second list of them.
std::vector<Kind> AllWithTerms(const Terms& english) {
    return {
        PlanetsAndDinosaurs(english),
        CalledBy({"dashboard_missions", "dashboard_generators", "dashboard_boosts", "dashboard_explorations",
                  "dashboard_achievements", "dashboard_cards", "w_settings", "w_backups", "s_bubble_universe",
                  "d_entropy", "d_ideas", "d_fossil", "d_muta", "w_logits", "w_varadodiz", "s_dust", "w_metabit",
                  "w_card_badges", "w_nanobots"},
                 english),
        CalledBy({"item_fish",       "item_octopus", "item_elephant", "item_giraffe", "item_shark",      "item_frog",
                  "item_snakes",     "item_lizards", "item_spiders",  "item_dolphin", "item_chiroptera", "item_tiger",
                  "item_fox",        "item_beaver",  "item_kangaroo", "item_koala",   "item_camel",      "item_eagles",
                  "item_jelly_fish", "item_sponge",  "item_scorpion", "item_squid",   "item_seal",       "item_walrus",
                  "item_hippo",      "item_gorilla", "item_axolotl",  "item_crab",    "item_butterflies"},
                 english),
        CalledBy({"stype_spacerock1", "stype_spacerock2", "stype_galaxy", "stype_nebula", "s_constellation"}, english),
    };
}

Names UnitIn(std::string_view language, const std::string& unit) {
    UErrorCode error = U_ZERO_ERROR;
    icu::MeasureFormat format(icu::Locale::forLanguageTag(std::string(language), error), UMEASFMT_WIDTH_WIDE, error);
    Names names;
    // One, two and five bring out different plural forms in languages that have several.
    for (int amount : {1, 2, 5}) {
        // The measure adopts the new unit and deletes it.
        icu::Measure measure(amount, new icu::MeasureUnit(icu::MeasureUnit::forIdentifier(unit, error)), error);
        icu::UnicodeString text;
        icu::FieldPosition anywhere;
        std::u32string name = Lower(Narrow(format.formatMeasures(&measure, 1, text, anywhere, error)));
        // Leaves the bare word of the unit: "2 hours" becomes "hours". Digits of other scripts go
        // as well.
        std::erase_if(name, [](char32_t letter) { return u_isdigit(UChar32(letter)) || u_isspace(UChar32(letter)); });
        names.push_back(name);
    }
    return names;
}

// Reads the word after the unit, so the list must not end with the unit itself; MentionsOf sees to
// that. "Two years old" is left out, as an age is often told in other words.
bool IsAfterANumber(const std::vector<std::string>& words, size_t at) {
    static const std::set<std::string> NUMBERS = {"two",   "three", "four", "five",    "six",      "seven",
                                                  "eight", "nine",  "ten",  "hundred", "thousand", "million"};
    if (at == 0 || words[at + 1] == "old") return false;
    return std::isdigit((unsigned char)words[at - 1][0]) || NUMBERS.contains(engine::ToLower(words[at - 1]));
}

// "Eighteen months" may be a year and a half elsewhere, and "half an hour" thirty minutes. Two weeks are two weeks.
Kind UnitsOfTime() {
    // The keys are also the identifiers that UnitIn hands to ICU. Weeks and months have no term
    // here, so their names come from ICU alone.
    return {{{"second", {"w_time_seconds"}},
             {"minute", {"w_time_mins"}},
             {"hour", {"w_time_hours"}},
             {"day", {"w_time_days"}},
             {"week", {}},
             {"month", {}},
             {"year", {"w_time_years"}}},
            IsAfterANumber,
            UnitIn};
}

// Goes by the first letter only. The Thai block begins at U+0E00, and the Chinese and Japanese
// scripts lie above it.
bool WritesSpaces(const std::u32string& name) { return name[0] < 0xe00; }

// Marks count as letters, as vowel signs and accents belong to their word. A place outside the
// text is no letter, which also covers the wrapped index that SurelyNames passes for the place
// before the first letter.
bool IsLetter(const std::u32string& text, size_t at) {
    return at < text.size() && (U_GET_GC_MASK(UChar32(text[at])) & (U_GC_L_MASK | U_GC_M_MASK)) != 0;
}

// In any case: the last word of a name tells it apart, and may end otherwise.
bool MayName(const std::u32string& text, std::u32string name) {
    if (WritesSpaces(name)) {
        name = name.substr(name.find_last_of(U' ') + 1);
        // Cuts two letters but leaves at least three, if there are as many: "jelly fish" is sought
        // as "fis", and "planeten" as "planet". For a word of one letter the subtraction wraps
        // around, and the outer min keeps the word whole.
        name.resize(std::min(name.size(), std::max<size_t>(name.size() - 2, 3)));
    } else if (name.size() > 2) {
        name.pop_back();
    }
    return text.find(name) != text.npos;
}

bool IsKatakana(char32_t letter) { return letter >= 0x30a0 && letter < 0x3100; }

// As it stands, but for a short ending.
bool SurelyNames(const std::u32string& text, const std::u32string& name) {
    auto goesOn = [&](size_t at) {   // without spaces, only words in katakana are seen to
        return IsLetter(text, at) && (WritesSpaces(name) || (IsKatakana(name[0]) && IsKatakana(text[at])));
    };
    // A single character is part of many other words in such scripts, so it proves nothing.
    if (!WritesSpaces(name) && name.size() == 1) return false;
    for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1)) {
        size_t end = at + name.size();
        while (goesOn(end)) ++end;
        // The word has to begin with the name and be at most a third longer, rounded down. For
        // "moon" that is 5 letters, so "moons" counts and "moonlit" doesn't.
        if (!goesOn(at - 1) && end - at <= name.size() * 4 / 3) return true;
    }
    return false;
}

// A text that speaks of things of one kind.
struct Mention {
    std::string term;
    std::set<std::string> things, kept;   // those of the English, and of them those that no translation replaces
};

std::vector<Mention> MentionsOf(const Kind& kind, const Terms& english) {
    std::vector<Mention> mentions;
    for (const auto& [term, text] : english) {
        Mention mention{term, {}, {}};
        std::vector<std::string> words = WordsOf(text);
        // An empty word at the end lets isKept look one word ahead; the loop stops before it.
        words.emplace_back();
        for (size_t at = 0; at + 1 < words.size(); ++at) {
            std::string thing = kind.ThingIn(engine::ToLower(words[at]));
            if (thing.empty()) continue;
            // Things that need not be kept are noted too, because a translation may name whatever
            // its English names.
            mention.things.insert(thing);
            if (kind.isKept(words, at)) mention.kept.insert(thing);
        }
        if (!mention.kept.empty()) mentions.push_back(std::move(mention));
    }
    return mentions;
}

using NamesOfThings = std::unordered_map<std::string, Names>;

// All names are in small letters, as the text is when they are sought in it. A term without a
// translation adds no name.
NamesOfThings NamesIn(std::string_view language, const Terms& texts, const Kind& kind) {
    NamesOfThings names;
    for (const auto& [thing, terms] : kind.things) {
        if (kind.namesIn) names[thing] = kind.namesIn(language, thing);
        for (const std::string& term : terms)
            if (auto text = texts.find(term); text != texts.end()) names[thing].push_back(Lower(text->second));
    }
    return names;
}

// A text may call a thing by another word, or leave it out, as long as it names no other thing in its place.
void ExpectNoOtherThing(const Mention& mention, const std::string& translation, const NamesOfThings& names) {
    std::u32string text = Lower(translation);
    auto mayName = [&](const std::u32string& name) { return MayName(text, name); };
    auto surelyNames = [&](const std::u32string& name) { return SurelyNames(text, name); };
    for (const std::string& thing : mention.kept) {
        const Names& own = names.at(thing);
        // The two searches differ on purpose in strictness: a loose likeness is enough to find the
        // right thing, while a wrong one must be clearly named. Doubt thus speaks for the
        // translation.
        if (own.empty() || std::ranges::any_of(own, mayName)) continue;
        for (const auto& [other, itsNames] : names)
            EXPECT_TRUE(mention.things.contains(other) || std::ranges::none_of(itsNames, surelyNames))
                << mention.term << " speaks of \"" << other << "\", and its English of \"" << thing
                << "\": " << translation;
    }
}

}   // namespace

// Where the English has the Moon, no translation has Mars, and two weeks are no two years.
TEST(Translations, SpeakOfTheSameThings) {
    const Terms english = TermsIn("en");
    std::vector<Kind> kinds = AllWithTerms(english);
    kinds.push_back(UnitsOfTime());
    std::vector<std::vector<Mention>> mentions;
    // Stands at the same index as its kind, which the loop over the languages relies on.
    for (const Kind& kind : kinds) mentions.push_back(MentionsOf(kind, english));
    for (const Localization::Language& language : Localization::TranslatedLanguages()) {
        if (language.code == "en") continue;
        SCOPED_TRACE(language.name);
        Terms texts = TermsIn(language.code);
        for (size_t i = 0; i < kinds.size(); ++i) {
            NamesOfThings names = NamesIn(language.code, texts, kinds[i]);
            for (const Mention& mention : mentions[i]) ExpectNoOtherThing(mention, texts[mention.term], names);
        }
    }
}
