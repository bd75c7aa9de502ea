#include "text/TranslationCheck.h"

#include <unicode/regex.h>

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "text/IcuText.h"

namespace game {

namespace {

// The lines that a language may add below a text: its plural forms, and the case of a duration.
constexpr std::array OWN_LINES = {"_zero", "_one", "_two", "_few", "_many", "_case"};

// The term to which a language's own line belongs; "" for any other term.
std::string_view TextAbove(std::string_view term) {
    for (std::string_view line : OWN_LINES)
        if (term.ends_with(line)) return term.substr(0, term.size() - line.size());
    return "";
}

icu::UnicodeString WithoutMarkup(std::string_view text) {
    std::string plain;
    int depth = 0;
    for (char letter : text) {
        if (letter == '<' || letter == '{') ++depth;
        plain += depth > 0 ? ' ' : letter;
        if ((letter == '>' || letter == '}') && depth > 0) --depth;
    }
    return Wide(plain);
}

// Finds whole words, in upper or lower case.
class WordFinder {
public:
    // In languages that write no spaces, a word is found inside others, too.
    explicit WordFinder(std::string_view pattern) {
        UErrorCode error = U_ZERO_ERROR;
        icu::UnicodeString whole = u"(?<![\\p{L}\\p{M}])(?:" + Wide(pattern) + u")(?![\\p{L}\\p{M}])";
        bool hasSpaces = pattern.empty() || Wide(pattern).char32At(0) < 0xe00;
        words.reset(icu::RegexPattern::compile(hasSpaces ? whole : Wide(pattern), UREGEX_CASE_INSENSITIVE, error));
    }
    bool IsIn(const icu::UnicodeString& text) const {
        UErrorCode error = U_ZERO_ERROR;
        std::unique_ptr<icu::RegexMatcher> matcher(words ? words->matcher(text, error) : nullptr);
        return matcher && matcher->find();
    }

private:
    std::shared_ptr<icu::RegexPattern> words;
};

// "klick*" stands for all words that begin with "klick".
std::string PatternOf(std::string_view word) {
    std::string pattern;
    for (char letter : word) {
        if (letter == '*') pattern += "[\\p{L}\\p{M}]*";
        else if (std::ispunct((unsigned char)letter)) pattern += {'\\', letter};
        else pattern += letter;
    }
    return pattern;
}

}   // namespace

LanguageRules LanguageRules::Load(std::string_view code) {
    LanguageRules rules;
    std::filesystem::path file = engine::ContentFolder() / "text/checks" / fmt::format("{}.txt", code);
    if (!std::filesystem::exists(file)) return rules;   // the language has only just been begun
    for (const engine::DataNode& line : engine::DataFile::Load(file)) {
        if (line.Key() == "complete") rules.isComplete = true;
        else if (line.Key() == "avoid" && line.Has(2)) rules.avoided.push_back({line.Word(1), line.Word(2)});
        else if (line.Key() == "shared" && line.Has(1)) rules.shared.push_back(line.Word(1));
        else line.Report("neither complete, avoid WORD INSTEAD nor shared TEXT");
    }
    return rules;
}

std::vector<std::string_view> TranslationCheck::MarkupOf(std::string_view text) {
    std::vector<std::string_view> markup;
    for (size_t open = text.find_first_of("{<"); open != text.npos; open = text.find_first_of("{<", open + 1)) {
        size_t close = text.find(text[open] == '{' ? '}' : '>', open);
        // "a < b" is no tag; a placeholder that is never closed counts as changed.
        if (text[open] == '<' && (close == text.npos || text[open + 1] == ' ')) continue;
        markup.push_back(text.substr(open, close == text.npos ? 1 : close + 1 - open));
    }
    std::ranges::sort(markup);
    return markup;
}

TranslationCheck::TranslationCheck(const Texts& english, const Texts& translated, const LanguageRules& rules,
                                   const std::function<bool(std::string_view)>& isDescription) {
    auto isForm = [&](std::string_view term) { return english.contains(TextAbove(term)); };
    for (const auto& [term, text] : english) {
        auto found = translated.find(term);
        if (found == translated.end() || (found->second.empty() && !text.empty())) {
            if (isForm(term)) continue;   // each language has its own forms
            (isDescription(term) ? unfinished : faults).push_back(fmt::format("\"{}\" is missing", term));
        } else if (auto markup = MarkupOf(text); markup != MarkupOf(found->second) && !isForm(term)) {
            faults.push_back(fmt::format("\"{}\" must have just these marks: {}", term, fmt::join(markup, " ")));
        }
    }

    const WordFinder ENGLISH("the|of|and|with|your?|from|for|are|this|that");
    std::vector<WordFinder> avoided;
    for (const LanguageRules::Word& word : rules.avoided) avoided.emplace_back(PatternOf(word.word));
    for (const auto& [term, text] : translated) {
        if (!english.contains(term)) {
            if (!isForm(term)) {
                faults.push_back(fmt::format("\"{}\" is no term of English", term));
                continue;
            }
            // A form for one thing may leave out the number, but no form may have marks that the text above it lacks.
            if (!term.ends_with("_case") &&
                !std::ranges::includes(MarkupOf(english.find(TextAbove(term))->second), MarkupOf(text)))
                faults.push_back(fmt::format("\"{}\" has other marks than the text above it", term));
        }
        icu::UnicodeString plain = WithoutMarkup(text);
        if (ENGLISH.IsIn(plain) && std::ranges::count(rules.shared, text) == 0)
            unfinished.push_back(fmt::format("\"{}\" reads English: {}", term, text));
        for (size_t i = 0; i < avoided.size(); ++i) {
            bool isForTouch = term.ends_with("_touch") || TextAbove(term).ends_with("_touch");
            if (isForTouch || !avoided[i].IsIn(plain)) continue;
            const auto& [word, instead] = rules.avoided[i];
            unfinished.push_back(fmt::format("\"{}\" says \"{}\" instead of \"{}\"", term, word, instead));
        }
    }
}

}   // namespace game
