#pragma once

#include "core/CsvWriter.h"

namespace game {

// A row for each upgrade of the reality engine that an AutoSim has tried to buy.
struct TuningLog {
    std::vector<std::string> columnNames{"Prestige", "Boost", "Item", "OwnedBefore", "OwnedAfter", "CostD", "Cost"};
    std::vector<std::vector<std::string>> rows;

    void AddTuningLog(std::vector<std::string> data) { rows.push_back(std::move(data)); }

    bool Write(const std::filesystem::path& file) const {
        CsvWriter table;
        table.RowOf(columnNames);
        for (const auto& row : rows) table.RowOf(row);
        return table.Write(file);
    }
};

}   // namespace game
