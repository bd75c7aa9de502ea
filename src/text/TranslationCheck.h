#pragma once

namespace game {

// The rules for the texts of a language, from its file in content/text/checks.
struct LanguageRules {
    struct Word {
        std::string word, instead;
    };

    bool isComplete = false;           // the file calls the language complete: no text may be missing
    std::vector<Word> avoided;         // whole words, in upper or lower case, and the words to use instead
    std::vector<std::string> shared;   // texts that may contain English words

    static LanguageRules Load(std::string_view code);
};

// Compares a translation with the English texts.
struct TranslationCheck {
    using Texts = std::map<std::string, std::string, std::less<>>;   // by their terms

    // Each line names its term. Faults would break a text on the screen; unfinished texts would be wrong or English
    // there.
    std::vector<std::string> faults, unfinished;

    // A term for which `isDescription` holds may be left out until the language is complete.
    TranslationCheck(const Texts& english, const Texts& translated, const LanguageRules& rules,
                     const std::function<bool(std::string_view term)>& isDescription);

    // The placeholders, tags and sprites of a text, sorted: a translation may move them, but not change them.
    static std::vector<std::string_view> MarkupOf(std::string_view text);
};

}   // namespace game
