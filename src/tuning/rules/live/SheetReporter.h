#pragma once

#include "engine/scene/Component.h"

namespace game {

// Queues rows of purchases for a spreadsheet, and takes them off in batches. There is no spreadsheet yet: a batch is
// made ready and dropped, and nothing in the game starts that.
class SheetReporter final : public engine::Component {
public:
    static constexpr size_t MAXSEND = 11;
    static constexpr std::array TABLE_HEADERS = {
        "Step",        "ElapsedSec", "TotalIncomePerSec", "Bank",     "Boost",         "BadgeBoost",
        "ItemInfoKey", "ItemCount",  "ItemProduction",    "ItemCost", "MetabitEraned", "ProductionBoost"};
    static constexpr std::array TABLE_NAME = {"Run1", "Run2", "Run3", "Run4", "Run5", "Run6"};
    inline static engine::Lasting<size_t> tableIndex = 0;
    using LogMsg = std::vector<std::string>;   // a value for each header

    // For whoever connects a spreadsheet.
    engine::Event<std::string_view, std::span<const char* const>> OnCreateTable;
    engine::Event<const std::string&> OnBatch;                  // as a JSON array
    engine::Duration interval = engine::Duration::Seconds(2);   // after each batch

    static void advanceTable() {}   // a reboot stays in the same table
    void AddToQueue(LogMsg msg) { queue.push_back(std::move(msg)); }
    size_t Queued() const { return queue.size(); }
    engine::Routine ProcessLoop();

    // --- Called by nobody today

    void CreateConsoleLogTable() const { OnCreateTable.Raise(TABLE_NAME[tableIndex], TABLE_HEADERS); }

private:
    engine::Routine ProcessQueue();

    std::vector<LogMsg> queue;
    bool processing = false;
};

}   // namespace game
