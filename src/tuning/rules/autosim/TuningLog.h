#pragma once

namespace game {

// A row for each upgrade of the reality engine that an AutoSim has tried to buy.
struct TuningLog {
    std::vector<std::string> columnNames{"Prestige", "Boost", "Item", "OwnedBefore", "OwnedAfter", "CostD", "Cost"};
    std::vector<std::vector<std::string>> rows;

    void AddTuningLog(std::vector<std::string> data) { rows.push_back(std::move(data)); }
};

}   // namespace game
