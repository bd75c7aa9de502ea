/*
 * Gathers the rows of recipe files into three stores: a palette of colours, an index of rows by
 * path, and a list of the figures to be made. Kits are in the index alone, so they are found by
 * name but aren't listed. The stores point to rows that `files` owns, so neither entries nor found
 * rows may be used after the Recipes object is gone. The second half reads single words as colours
 * or numbers; a word that doesn't fit leaves a fault in Words and gives a stand-by value, so that
 * reading can go on.
 */
#include "figures/Recipes.h"

#include <charconv>

#include "engine/base/Text.h"
#include "figures/Resolver.h"

using namespace engine;

namespace figures {

// The whole word has to be a finite number: "3x" fails because reading stops before its end, and
// "inf" and "nan" are read but then refused.
static std::optional<float> NumberOf(std::string_view word) {
    float value = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(value)) return std::nullopt;
    return value;
}

void Recipes::AddFolder(const std::filesystem::path& folder) {
    // The set sorts the paths. Directory order can differ between machines, and the order of files
    // decides which of two equal names is kept.
    std::set<std::filesystem::path> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".txt") paths.insert(entry.path());
    }
    for (const auto& path : paths) Add(DataFile::Load(path));
}

void Recipes::Add(DataFile file) {
    for (const DataNode& row : files.emplace_back(std::move(file))) {
        if (row.Key() == "color") {
            std::optional<Color> color = FindColor(row.Word(2));
            if (!color) row.Report("a colour of the palette is \"color NAME #RRGGBB\"");
            // `emplace` keeps the colour that came first; the later row is only reported.
            if (color && !palette.emplace(row.Word(1), *color).second) row.Report("the palette has this name already");
        } else if ((row.Key() != "figure" && row.Key() != "kit") || row.Size() < 2) {
            row.Report("neither \"figure PATH\", \"kit NAME\" nor \"color NAME #RRGGBB\"");
        } else {
            Entry entry{&row, {}};
            // Each further word is one more path to the same row.
            for (size_t i = 1; i < row.Size(); ++i) Name(entry.paths.emplace_back(row.Word(i)), row);
            if (row.Key() == "figure") figures.push_back(std::move(entry));
        }
    }
}

void Recipes::Name(const std::string& path, const DataNode& row) {
    if (!byPath.emplace(ToLower(path), &row).second)
        row.Report(fmt::format("there is another recipe for \"{}\"", path));
}

const DataNode* Recipes::Find(std::string_view path) const {
    auto found = byPath.find(ToLower(path));
    return found == byPath.end() ? nullptr : found->second;
}

std::optional<Color> Recipes::FindColor(std::string_view word, const Colors& own) const {
    // Splitting at the last star lets factors chain: "moss*0.8*0.5" is "moss*0.8" times 0.5.
    if (size_t times = word.rfind('*'); times != word.npos) {
        std::optional<Color> color = FindColor(word.substr(0, times), own);
        std::optional<float> brightness = NumberOf(word.substr(times + 1));
        return color && brightness ? std::optional(color->Times(*brightness)) : std::nullopt;
    }
    if (word.starts_with('#')) return Color::Parse(word);
    for (const Colors* colors : {&own, &palette}) {
        if (auto found = colors->find(word); found != colors->end()) return found->second;
    }
    return std::nullopt;
}

Blueprint Recipes::Resolve(const Entry& figure) const { return ResolveRecipe(*this, *figure.row); }

Color Words::NextColor(const Recipes& recipes, const Recipes::Colors& own) {
    const std::string& word = Next();
    std::optional<Color> color = recipes.FindColor(word, own);
    if (!color) Fail(fmt::format("\"{}\" is no colour", word));
    return color.value_or(WHITE);
}

std::vector<float> Words::Numbers(size_t least, size_t most, std::string_view wanted, size_t step) {
    std::vector<float> numbers;
    for (; std::optional<float> number = NumberOf(line.Word(at)); ++at) numbers.push_back(*number);
    // With `least` 1, `most` 3 and `step` 2, one or three numbers fit but two don't. The first
    // test also keeps the unsigned subtraction from wrapping.
    if (numbers.size() >= least && numbers.size() <= most && (numbers.size() - least) % step == 0) return numbers;
    Fail(fmt::format("{} numbers don't fit \"{}\"", numbers.size(), wanted));
    // Callers index up to `least` without a check, so a faulty line must still give that many.
    return std::vector<float>(least, 1);
}

}   // namespace figures
