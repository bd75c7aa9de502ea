#include "social/rules/profile/PlayerNames.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/text/scripts/Clusters.h"
#include "text/TextEdits.h"

namespace game::PlayerNames {

using namespace engine;

namespace {

bool IsLetter(char c) { return c >= 'a' && c <= 'z'; }
bool IsPunctuation(char c) { return std::ispunct(static_cast<unsigned char>(c)); }

struct Unwanted {
    std::vector<std::string> anywhere, words, endings;
};

const Unwanted& Lists() {
    static const Unwanted lists = [] {
        Unwanted read;
        for (const DataNode& group : DataFile::Load(ContentFolder() / "tables/unwanted_words.txt")) {
            auto& list = group.Key() == "anywhere" ? read.anywhere : group.Key() == "words" ? read.words : read.endings;
            for (const DataNode& line : group.Children()) {
                for (size_t i = 0; line.Has(i); ++i) list.push_back(line.Word(i));
            }
        }
        return read;
    }();
    return lists;
}

bool HasBadWord(const std::string& lowered) {
    // Each of the DISGUISES is read as the letter at its place in LETTERS. Other signs between letters are left out.
    constexpr std::string_view DISGUISES = "013457@$", LETTERS = "oieastas";
    std::string joined, parted;
    for (char c : lowered) {
        size_t disguise = DISGUISES.find(c);
        if (IsLetter(c) || disguise != DISGUISES.npos) joined += IsLetter(c) ? c : LETTERS[disguise];
        parted += IsLetter(c) ? c : ' ';
    }
    std::vector<std::string> words = Split(parted, ' ');
    words.push_back(joined);
    return std::ranges::any_of(Lists().anywhere,
                               [&](const std::string& bad) { return joined.find(bad) != joined.npos; }) ||
           std::ranges::find_first_of(words, Lists().words) != words.end();
}

bool HasDomainName(const std::string& lowered) {
    for (size_t dot = lowered.find('.', 1); dot != lowered.npos; dot = lowered.find('.', dot + 1)) {
        auto begin = lowered.begin() + std::ptrdiff_t(dot) + 1;
        if (std::ranges::count(Lists().endings, std::string(begin, std::find_if_not(begin, lowered.end(), IsLetter))))
            return true;
    }
    return false;
}

}   // namespace

bool IsOffensive(std::string_view name) {
    std::string lowered = ToLower(name);
    auto marks = std::ranges::search_n(lowered, 3, true, {}, IsPunctuation);
    return !marks.empty() || HasBadWord(lowered) || HasDomainName(lowered);
}

bool IsAcceptable(std::string_view name) { return CharacterCount(name) >= SHORTEST && !IsOffensive(name); }

std::string SuggestionFor(std::string_view takenName) {
    return fmt::format("{}{}", FirstClusters(takenName, 16), engine::random().Range(100, 1000));
}

std::string Cut(std::string_view name) {
    constexpr size_t MOST_BYTES = 4 * (LONGEST + 1);
    std::u32string characters = Decode(name.substr(0, MOST_BYTES));
    std::erase_if(characters, [](char32_t c) {
        bool turnsTheLine = (c >= 0x2028 && c <= 0x202e) || (c >= 0x2066 && c <= 0x2069);
        return c < ' ' || (c >= 0x7f && c < 0xa0) || turnsTheLine;
    });
    return std::string(FirstClusters(Encode(characters), LONGEST));
}

std::string Shown(std::string_view name, std::string_view playerId) {
    return Utility::Verbatim(Cut(name.empty() ? playerId : name));
}

}   // namespace game::PlayerNames
