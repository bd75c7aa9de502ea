/*
 * Queues 25 rows in a SheetReporter, lets its routine run and checks the size and first row of
 * each batch it sends.
 */
#include <gmock/gmock.h>

#include "engine/net/Json.h"
#include "engine/system/Preferences.h"
#include "items/ItemLiterals.h"
#include "support/worlds/InEvent.h"
#include "tuning/rules/live/SheetReporter.h"

using namespace engine;
using namespace game;
using testing::ElementsAre;

using TuningRecords = InEvent;

TEST_F(TuningRecords, RowsDrainInBatches) {
    SheetReporter& reporter = world().Active().Add("reporter").Add<SheetReporter>();
    for (int row = 0; row < 25; ++row) reporter.AddToQueue(SheetReporter::LogMsg(12, std::to_string(row)));
    std::vector<std::pair<size_t, std::string>> batches;
    reporter.OnBatch.Connect([&](const std::string& text) {
        Json::Array rows = Json::Parse(text)->Elements();
        // Empty batches are left out, so the list holds only those that carried rows.
        if (!rows.empty()) batches.emplace_back(rows.size(), rows[0]["Step"].Text());
    });
    reporter.StartRoutine(reporter.ProcessLoop());
    Pass(12, 0.1);
    // The 25 rows leave as 11, 11 and 3. The first rows 0, 11 and 22 show that none is lost or
    // sent twice between batches.
    EXPECT_THAT(batches, ElementsAre(std::pair(11, "0"), std::pair(11, "11"), std::pair(3, "22")));
}
