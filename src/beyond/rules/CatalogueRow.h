#pragma once

#include "core/CSVReader.h"
#include "core/ParseNumbers.h"

namespace game {

// Reads one row of a catalogue of stars, and notes in `isWhole` whether all columns were there.
class CatalogueRow {
public:
    explicit CatalogueRow(const Tarn::Util::CSVReader::Row& row) : row(row) {}

    std::string Text(std::string_view column) {
        auto cell = row.find(column);
        isWhole &= cell != row.end();
        if (cell == row.end()) return "";
        return std::visit([](const auto& value) { return fmt::to_string(value); }, cell->second);
    }
    int Number(std::string_view column) {
        std::optional<int> number = Tarn::Util::StringUtil::TryParseIntInvariant(Text(column));
        isWhole &= number.has_value();
        return number.value_or(0);
    }

    bool isWhole = true;

private:
    const Tarn::Util::CSVReader::Row& row;
};

}   // namespace game
