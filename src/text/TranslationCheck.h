#pragma once

namespace game {

// What a language's texts are held to: content/text/checks, a file for each.
struct LanguageRules {
    struct Word {
        std::string word, instead;
    };

    bool isComplete = false;           // says the file; from then on nothing may be missing
    std::vector<Word> avoided;         // whole words, in whatever case, and what to say instead
    std::vector<std::string> shared;   // texts with English words in them that are right all the same

    static LanguageRules Load(std::string_view code);
};

// Holds a translation against the English that it was made from.
struct TranslationCheck {
    using Texts = std::map<std::string, std::string, std::less<>>;   // by their terms

    // Each names its term. Faults would show on the screen; what is unfinished reads wrong there, or English.
    std::vector<std::string> faults, unfinished;

    // A term for which `isDescription` holds may be left out until the language is complete.
    TranslationCheck(const Texts& english, const Texts& translated, const LanguageRules& rules,
                     const std::function<bool(std::string_view term)>& isDescription);

    // The placeholders, tags and sprites of a text, sorted: a translation may move them, but not change them.
    static std::vector<std::string_view> MarkupOf(std::string_view text);
};

}   // namespace game
