// Finds what was typed wrong in any file of the content.

#include <gtest/gtest.h>

#include "support/Content.h"

using namespace game;
using engine::DataNode;

namespace {

// "tut_3" counts to 3; a plain number or word counts nothing.
std::optional<std::pair<std::string, int>> CountIn(const std::string& word) {
    size_t end = word.find_last_not_of("0123456789");
    if (end == word.npos || end + 1 == word.size() || word.size() - end > 6) return {};
    if (word[end] != '_' && !std::isalpha((unsigned char)word[end])) return {};
    return std::pair(word.substr(0, end + 1), std::stoi(word.substr(end + 1)));
}

bool IsNumber(const std::string& word) { return !word.empty() && word.find_first_not_of("0123456789") == word.npos; }

// What a row has before its last word, if that is a number.
std::string BeforeLastNumber(const DataNode& row) {
    std::string words;
    if (row.Size() < 2 || !IsNumber(row.Word(row.Size() - 1))) return words;
    for (size_t i = 0; i + 1 < row.Size(); ++i) words += row.Word(i) + " ";
    return words;
}

void ExpectCountsInOrder(const std::vector<DataNode>& rows, const std::string& file) {
    std::map<std::string, bool> directions;   // of rows that differ only in their last number: do they go up?
    const DataNode* above = nullptr;
    for (const DataNode& row : rows) {
        for (size_t i = 2; i < row.Size(); ++i) {
            auto last = CountIn(row.Word(i - 1)), next = CountIn(row.Word(i));
            EXPECT_TRUE(!last || !next || last->first != next->first || last->second < next->second)
                << file << ": after " << row.Word(i - 1) << " comes " << row.Word(i);
        }
        std::string words = BeforeLastNumber(row);
        if (above && !words.empty() && BeforeLastNumber(*above) == words) {
            double last = above->Number(above->Size() - 1), next = row.Number(row.Size() - 1);
            EXPECT_EQ(directions.try_emplace(words, next > last).first->second, next > last)
                << file << ": after " << words << last << " comes " << next;
        }
        above = &row;
        ExpectCountsInOrder(row.Children(), file);
    }
}

// The numbers that stand at one place of rows that are alike, without their signs, each with where it was found.
using Columns = std::map<std::string, std::vector<std::pair<double, std::string>>>;

void AddToColumns(const DataNode& row, const std::string& kind, const std::string& file, Columns& columns) {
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

// Finds the row or the word that was copied and never changed, or typed wrong, in all that isn't text.
TEST(Numbers, CountInOrder) {
    int files = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::ContentFolder())) {
        std::string file = entry.path().lexically_relative(engine::ContentFolder()).string();
        bool isProse = file.starts_with("text/") || file.starts_with("service/") || file.find("/text/") != file.npos;
        if (entry.path().extension() != ".txt" || isProse) continue;
        ExpectCountsInOrder(engine::DataFile::Load(entry.path()).Nodes(), file);
        ++files;
    }
    EXPECT_GT(files, 0);
}

// Finds the zero too many, and the point that was lost.
TEST(Numbers, NoNumberIsFarFromAllOthersOfItsKind) {
    constexpr double FAR = 5.5;
    constexpr size_t FEW = 8;
    const std::set<std::string> FOLDERS = {"gardens", "materials.txt", "pictures", "tables"};
    Columns columns;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::ContentFolder())) {
        std::filesystem::path path = entry.path().lexically_relative(engine::ContentFolder());
        std::string folder = path.begin()->string(), name = path.filename().string();
        bool isOfAnEvent = name == "event.txt" || name == "captions.txt" || name == "pictures.txt";
        if (path.extension() != ".txt" || !(isOfAnEvent || FOLDERS.contains(folder))) continue;
        std::string kind = folder == "tables" || isOfAnEvent ? name : folder;
        for (const DataNode& row : engine::DataFile::Load(entry.path()))
            AddToColumns(row, kind, path.string(), columns);
    }
    for (auto& [column, numbers] : columns) {
        if (numbers.size() < FEW) continue;
        std::ranges::sort(numbers);
        const auto& [least, small] = numbers.front();
        const auto& [most, large] = numbers.back();
        EXPECT_LE(most, numbers[numbers.size() - 2].first * FAR) << most << " is too much in " << large;
        EXPECT_GE(least * FAR, numbers[1].first) << least << " is too little in " << small;
    }
    EXPECT_FALSE(columns.empty());
}
