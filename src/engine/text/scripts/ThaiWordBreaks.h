#pragma once

// Finds the words of Thai, which has no spaces between them, by a list of words from the caller. Labels don't need
// this: they break their lines by the dictionary of ICU.
namespace engine::ThaiWordBreaks {

constexpr char32_t Break = 0x200b;   // a space without width

bool IsThaiLanguage(std::string_view code);
inline bool IsThai(char32_t code) { return code >= 0xe01 && code <= 0xe5b; }

class Lexicon {
public:
    // Reads a list with one word in each line. Comments, and lines with anything but Thai in them, are skipped.
    static Lexicon Parse(std::string_view text);

    void Add(std::u32string_view word);
    size_t WordCount() const { return words.size(); }
    bool IsWord(std::u32string_view text) const { return words.contains(text); }
    size_t LongestWord() const { return longest; }

private:
    std::set<std::u32string, std::less<>> words;
    size_t longest = 0;
};

// The text with a `Break` wherever a line may end between two words. Tags stay as they are.
std::u32string Insert(std::u32string_view text, const Lexicon& lexicon);
void CollectWords(std::u32string_view text, const Lexicon& lexicon, std::set<std::u32string>& into);

// --- Called by nobody today

inline bool HasThai(std::u32string_view text) { return std::ranges::any_of(text, IsThai); }

}   // namespace engine::ThaiWordBreaks
