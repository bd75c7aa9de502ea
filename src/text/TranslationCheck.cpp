#include "text/TranslationCheck.h"

#include <fmt/ranges.h>

namespace game {

std::vector<std::string_view> TranslationCheck::MarkupOf(std::string_view text) {
    std::vector<std::string_view> markup;
    for (size_t open = text.find_first_of("{<"); open != text.npos; open = text.find_first_of("{<", open + 1)) {
        size_t close = text.find(text[open] == '{' ? '}' : '>', open);
        // "a < b" is no tag; a placeholder that is never closed is a changed one.
        if (text[open] == '<' && (close == text.npos || text[open + 1] == ' ')) continue;
        markup.push_back(text.substr(open, close == text.npos ? 1 : close + 1 - open));
    }
    std::ranges::sort(markup);
    return markup;
}

TranslationCheck::TranslationCheck(const Texts& english, const Texts& translated,
                                   const std::function<bool(std::string_view)>& isDescription) {
    for (const auto& [term, text] : english) {
        auto found = translated.find(term);
        if (found == translated.end() || (found->second.empty() && !text.empty())) {
            if (isDescription(term)) ++descriptionsInEnglish;
            else faults.push_back(fmt::format("\"{}\" is missing", term));
        } else if (auto markup = MarkupOf(text); markup != MarkupOf(found->second)) {
            faults.push_back(fmt::format("\"{}\" must have just these marks: {}", term, fmt::join(markup, " ")));
        }
    }
    for (const auto& [term, text] : translated)
        if (!english.contains(term)) faults.push_back(fmt::format("\"{}\" is no term of English", term));
}

}   // namespace game
