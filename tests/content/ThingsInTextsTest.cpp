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

Terms TermsIn(std::string_view code) {
    Terms terms;
    ReadTermFiles(code,
                  [&](const std::string& term, const std::string& text) { return terms.emplace(term, text).second; });
    return terms;
}

std::u32string Lower(std::string_view text) {
    std::u32string lower = engine::Decode(text);
    for (char32_t& letter : lower) letter = char32_t(u_tolower(UChar32(letter)));
    return lower;
}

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
    std::map<std::string, std::set<std::string>> things;
    // Whether every translation says it, too.
    std::function<bool(const std::string& before, const std::string& word, const std::string& after)> isKept;

    std::string ThingIn(std::string word) const {
        word = engine::ToLower(word);
        if (!things.contains(word) && word.ends_with('s')) word.pop_back();
        return things.contains(word) ? word : "";
    }
};

Kind PlanetsAndDinosaurs(const Terms& english) {
    Kind kind;
    for (const char* rows : {"trees/beyond/10_bodies.txt", "trees/dinosaurs/10_life.txt"})
        for (const ItemDefinition& item : LoadedItemRows(rows)) {
            std::string name = engine::ToLower(item.title.starts_with("The ") ? item.title.substr(4) : item.title);
            if (WordsOf(name).front() == name) kind.things[name].insert(item.type);
        }
    for (const auto& [term, text] : english)
        if (auto thing = kind.things.find(engine::ToLower(text)); thing != kind.things.end())
            thing->second.insert(term);
    kind.isKept = [](const auto&, const std::string& word, const auto&) { return std::isupper(word[0]) != 0; };
    return kind;
}

Kind WhatPlayersHaveAndVisit(const Terms& english) {
    Kind kind;
    for (const char* term : {"dashboard_missions", "dashboard_generators", "dashboard_boosts", "dashboard_explorations",
                             "dashboard_achievements", "dashboard_cards", "w_settings", "w_backups",
                             "s_bubble_universe", "d_entropy", "d_ideas", "d_fossil", "d_muta", "w_logits",
                             "w_varadodiz", "s_dust", "w_metabit", "w_card_badges", "w_nanobots"}) {
        std::string word = engine::ToLower(english.at(term));
        if (word.ends_with('s')) word.pop_back();
        kind.things[word].insert(term);
    }
    kind.isKept = [](const auto&, const auto&, const auto&) { return true; };
    return kind;
}

// "Eighteen months" may be a year and a half elsewhere, and "half an hour" thirty minutes. Two weeks are two weeks.
Kind UnitsOfTime() {
    Kind kind;
    for (const char* unit : {"second", "minute", "hour", "day", "week", "month", "year"}) kind.things[unit];
    kind.isKept = [](const std::string& before, const auto&, const std::string& after) {
        static const std::set<std::string> NUMBERS = {"two",   "three", "four", "five",    "six",      "seven",
                                                      "eight", "nine",  "ten",  "hundred", "thousand", "million"};
        return after != "old" && (NUMBERS.contains(engine::ToLower(before)) || std::isdigit((unsigned char)before[0]));
    };
    return kind;
}

Names UnitIn(std::string_view code, const std::string& unit) {
    UErrorCode error = U_ZERO_ERROR;
    icu::MeasureFormat format(icu::Locale::forLanguageTag(std::string(code), error), UMEASFMT_WIDTH_WIDE, error);
    Names names;
    for (int amount : {1, 2, 5}) {
        icu::Measure measure(amount, new icu::MeasureUnit(icu::MeasureUnit::forIdentifier(unit, error)), error);
        icu::UnicodeString text;
        icu::FieldPosition anywhere;
        std::u32string name = Lower(Narrow(format.formatMeasures(&measure, 1, text, anywhere, error)));
        std::erase_if(name, [](char32_t letter) { return u_isdigit(UChar32(letter)) || u_isspace(UChar32(letter)); });
        names.push_back(name);
    }
    return names;
}

bool WritesSpaces(const std::u32string& name) { return name[0] < 0xe00; }

// In any case: the last word of a name tells it apart, and may end otherwise.
bool MayName(const std::u32string& text, std::u32string name) {
    if (WritesSpaces(name)) {
        name = name.substr(name.find_last_of(U' ') + 1);
        name.resize(std::min(name.size(), std::max<size_t>(name.size() - 2, 3)));
    } else if (name.size() > 2) {
        name.pop_back();
    }
    return text.find(name) != text.npos;
}

// As it stands, at least. A short name is no beginning of another word.
bool SurelyNames(const std::u32string& text, const std::u32string& name) {
    auto isLetter = [&](size_t at) {
        return at < text.size() && (U_GET_GC_MASK(UChar32(text[at])) & (U_GC_L_MASK | U_GC_M_MASK)) != 0;
    };
    for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1))
        if (WritesSpaces(name) ? !isLetter(at - 1) && (name.size() > 3 || !isLetter(at + name.size()))
                               : name.size() > 1)
            return true;
    return false;
}

}   // namespace

// Where the English has the Moon, no translation has Mars, and two weeks are no two years.
TEST(Translations, SpeakOfTheSameThings) {
    struct Mention {
        std::string term;
        std::set<std::string> things, kept;
    };
    const Terms english = TermsIn("en");
    const std::array kinds = {PlanetsAndDinosaurs(english), WhatPlayersHaveAndVisit(english), UnitsOfTime()};
    std::array<std::vector<Mention>, kinds.size()> mentions;
    for (const auto& [term, text] : english) {
        std::vector<std::string> words = WordsOf(text);
        words.emplace_back();
        for (size_t i = 0; i < kinds.size(); ++i) {
            Mention mention{term, {}, {}};
            for (size_t at = 0; at + 1 < words.size(); ++at)
                if (std::string thing = kinds[i].ThingIn(words[at]); !thing.empty()) {
                    mention.things.insert(thing);
                    if (kinds[i].isKept(at > 0 ? words[at - 1] : "", words[at], words[at + 1]))
                        mention.kept.insert(thing);
                }
            if (!mention.kept.empty()) mentions[i].push_back(std::move(mention));
        }
    }
    for (const Localization::Language& language : Localization::TranslatedLanguages()) {
        if (language.code == "en") continue;
        Terms texts = TermsIn(language.code);
        for (size_t i = 0; i < kinds.size(); ++i) {
            std::map<std::string, Names> names;
            for (const auto& [thing, terms] : kinds[i].things) {
                if (terms.empty()) names[thing] = UnitIn(language.code, thing);
                for (const std::string& term : terms)
                    if (texts.contains(term)) names[thing].push_back(Lower(texts[term]));
            }
            for (const Mention& mention : mentions[i]) {
                std::u32string text = Lower(texts[mention.term]);
                auto mayName = [&](const auto& name) { return MayName(text, name); };
                auto surelyNames = [&](const auto& name) { return SurelyNames(text, name); };
                for (const std::string& thing : mention.kept) {
                    if (std::ranges::any_of(names[thing], mayName)) continue;
                    for (const auto& [other, itsNames] : names)
                        EXPECT_TRUE(mention.things.contains(other) || std::ranges::none_of(itsNames, surelyNames))
                            << mention.term << " speaks in " << language.name << " of \"" << other << "\", not of \""
                            << thing << "\": " << texts[mention.term];
                }
            }
        }
    }
}
