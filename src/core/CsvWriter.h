#pragma once

#include "core/BigNumber.h"

namespace game {

// Writes tables for spreadsheets. A value with a comma, a quote or a line break stands in quotes, and numbers look the
// same in every language.
//
//     CsvWriter table;
//     table.Row("Item", "Count").Row(item.type, 3);
//     table.Write(CsvWriter::InDataFolder("Logs/items.csv"));
class CsvWriter {
public:
    template <class... Values>
    CsvWriter& Row(const Values&... values) {
        return RowOf(Cells(values...));
    }
    CsvWriter& RowOf(const std::vector<std::string>& cells);

    const std::string& Text() const { return text; }   // every row ends with a line feed

    // Write and Append make the folder if need be. They answer false, with the reason in the log, when the file
    // couldn't be written.
    bool Write(const std::filesystem::path& file) const;
    bool Append(const std::filesystem::path& file) const;

    static std::filesystem::path InDataFolder(const std::filesystem::path& name);

    // Texts, numbers and truth values as they stand in a table, not yet in quotes.
    template <class... Values>
    static std::vector<std::string> Cells(const Values&... values) {
        return {Cell(values)...};
    }

private:
    template <class Value>
    static std::string Cell(const Value& value) {
        if constexpr (std::same_as<Value, bool>) return value ? "True" : "False";
        else if constexpr (std::same_as<Value, BigNumber>) return value.ToString();
        else return fmt::format("{}", value);
    }

    std::string text;
};

}   // namespace game
