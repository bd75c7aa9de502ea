#pragma once

namespace game {

// Holds a translation against the English that it was made from.
struct TranslationCheck {
    using Texts = std::map<std::string, std::string, std::less<>>;   // by their terms

    std::vector<std::string> faults;   // each names its term
    int descriptionsInEnglish = 0;

    // A term for which `isDescription` holds may be left out.
    TranslationCheck(const Texts& english, const Texts& translated,
                     const std::function<bool(std::string_view term)>& isDescription);

    // The placeholders, tags and sprites of a text, sorted: a translation may move them, but not change them.
    static std::vector<std::string_view> MarkupOf(std::string_view text);
};

}   // namespace game
