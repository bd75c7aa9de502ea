// Finds what was typed wrong in any file of the content.

#include <gtest/gtest.h>

#include "support/files/Content.h"

using namespace game;
using engine::DataNode;

namespace {

// The numbers that stand at one place of rows that are alike, without their signs, each with where it was found.
using Columns = std::map<std::string, std::vector<std::pair<double, std::string>>>;

// Whether a row begins like "cello D2": notes have tests of their own.
bool IsNote(const DataNode& row) {
    const std::string& pitch = row.Word(1);
    return pitch.size() > 1 && pitch.size() < 4 && pitch[0] >= 'A' && pitch[0] <= 'G' && std::isdigit(pitch.back());
}

void AddToColumns(const DataNode& row, const std::string& kind, const std::string& file, Columns& columns) {
    if (IsNote(row)) return;
    std::string column = kind + " " + row.Key(), line = file + ":";
    for (size_t i = 0; i < row.Size(); ++i) line += " " + row.Word(i);
    for (size_t i = 1; i < row.Size(); ++i) {
        const std::string& word = row.Word(i);
        char* end = nullptr;
        double number = std::abs(std::strtod(word.c_str(), &end));
        bool isNumber = !word.empty() && *end == 0;
        bool isName =
            !isNumber && std::ranges::all_of(word, [](unsigned char c) { return std::isalpha(c) || c == '_'; });
        if (!isNumber) column = fmt::format("{} {} {}", kind, row.Key(), isName ? word : "");
        else column += "+";
        if (isNumber && number > 0) columns[column].emplace_back(number, line);
    }
    for (const DataNode& below : row.Children()) AddToColumns(below, kind, file, columns);
}

}   // namespace

// Finds the zero too many, and the point that was lost.
TEST(Numbers, NoNumberIsFarFromAllOthersOfItsKind) {
    constexpr double FAR = 7;
    constexpr size_t FEW = 15;   // new rows may well be far from these
    const std::set<std::string> FOLDERS = {"gardens", "materials.txt", "pictures", "sounds", "tables"};
    const std::set<std::string> FILES = {"event.txt", "captions.txt", "pictures.txt", "sounds.txt"};
    Columns columns;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::ContentFolder())) {
        std::filesystem::path path = entry.path().lexically_relative(engine::ContentFolder());
        std::string folder = path.begin()->string(), name = path.filename().string();
        bool isByItself = FILES.contains(name);
        if (path.extension() != ".txt" || !(isByItself || FOLDERS.contains(folder))) continue;
        std::string kind = folder == "tables" || isByItself ? name : folder;
        for (const DataNode& row : engine::DataFile::Load(entry.path()))
            AddToColumns(row, kind, path.string(), columns);
    }
    for (auto& [column, numbers] : columns) {
        if (numbers.size() < FEW) continue;
        std::ranges::sort(numbers);
        const auto& [least, small] = numbers.front();
        const auto& [most, large] = numbers.back();
        double secondLeast = numbers[1].first, secondMost = numbers[numbers.size() - 2].first;
        EXPECT_LE(most, secondMost * FAR)
            << most << " is far more than the " << secondMost << " of other rows: " << large;
        EXPECT_GE(least * FAR, secondLeast)
            << least << " is far less than the " << secondLeast << " of other rows: " << small;
    }
    EXPECT_FALSE(columns.empty());
}
