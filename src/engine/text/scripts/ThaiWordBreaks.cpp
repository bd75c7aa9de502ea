#include "engine/text/scripts/ThaiWordBreaks.h"

#include "engine/base/Text.h"
#include "engine/text/scripts/ArabicTextDisplay.h"

namespace engine::ThaiWordBreaks {

namespace {

// A word, or one character that no word covers.
struct Token {
    size_t first, end;
    bool isWord;
};

// Cuts a run into words, so that as much as possible is covered by as few tokens as possible. Of equal cuts, the one
// with the longest first word is taken.
void Segment(std::u32string_view text, size_t first, size_t end, const Lexicon& lexicon, std::vector<Token>& into) {
    struct Cut {
        std::pair<int, int> cost{0, 0};   // the cost of the rest: uncovered characters, then tokens
        Token next{};
    };
    std::vector<Cut> best(end - first + 1);
    auto from = [&](size_t at) -> Cut& { return best[at - first]; };
    for (size_t at = end; at-- > first;) {
        from(at) = {{from(at + 1).cost.first + 1, from(at + 1).cost.second + 1}, {at, at + 1, false}};
        for (size_t to = at + 1; to <= std::min(end, at + lexicon.LongestWord()); ++to) {
            std::pair cost(from(to).cost.first, from(to).cost.second + 1);
            if (cost <= from(at).cost && lexicon.IsWord(text.substr(at, to - at))) from(at) = {cost, {at, to, true}};
        }
    }
    for (size_t at = first; at < end; at = from(at).next.end) into.push_back(from(at).next);
}

std::vector<Token> TokensOf(std::u32string_view text, const Lexicon& lexicon) {
    constexpr size_t LONGEST_TAG = 255;
    std::vector<Token> tokens;
    for (size_t at = 0; at < text.size();) {
        size_t end = at + 1;
        if (text[at] == '<') {
            if (size_t close = text.substr(end, LONGEST_TAG).find('>'); close != text.npos) end += close + 1;
        } else if (IsThai(text[at])) {
            while (end < text.size() && IsThai(text[end])) ++end;
            Segment(text, at, end, lexicon, tokens);
        }
        at = end;
    }
    return tokens;
}

// Vowels and marks stay with their consonant, on whichever side of it they are written.
bool CanBreak(char32_t before, char32_t after) {
    bool leads = before >= 0xe40 && before <= 0xe44;
    bool follows = (after >= 0xe2f && after <= 0xe3a) || (after >= 0xe45 && after <= 0xe4e);
    return !leads && !follows;
}

}   // namespace

bool IsThaiLanguage(std::string_view code) { return IsLanguage(code, "th"); }

Lexicon Lexicon::Parse(std::string_view text) {
    Lexicon lexicon;
    for (std::string& line : Split(text, '\n')) {
        std::u32string word = Decode(line.erase(line.find_last_not_of('\r') + 1));
        if (!word.empty() && std::ranges::all_of(word, IsThai)) lexicon.Add(word);
    }
    return lexicon;
}

void Lexicon::Add(std::u32string_view word) {
    words.emplace(word);
    longest = std::max(longest, word.size());
}

std::u32string Insert(std::u32string_view text, const Lexicon& lexicon) {
    std::vector<Token> tokens = TokensOf(text, lexicon);
    std::u32string broken;
    size_t copied = 0;
    for (size_t i = 1; i < tokens.size(); ++i) {
        const Token &before = tokens[i - 1], &after = tokens[i];
        size_t at = after.first;
        if (before.end != at || !(before.isWord || after.isWord) || !CanBreak(text[at - 1], text[at])) continue;
        broken.append(text, copied, at - copied).push_back(Break);
        copied = at;
    }
    return broken.append(text, copied);
}

void CollectWords(std::u32string_view text, const Lexicon& lexicon, std::set<std::u32string>& into) {
    for (auto [first, end, isWord] : TokensOf(text, lexicon))
        if (isWord) into.emplace(text.substr(first, end - first));
}

}   // namespace engine::ThaiWordBreaks
