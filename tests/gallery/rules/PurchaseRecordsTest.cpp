/*
 * Follows purchases from the tracker into the exported tables, and checks how the playtest logger
 * names and fills its report in an event and in the main game. Each exported row has 12 cells, and
 * the item key is found by its position, so a column added or moved shows up here.
 */
#include <gmock/gmock.h>

#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "gallery/rules/BeyondSim.h"
#include "gallery/rules/PurchaseRecords.h"
#include "items/ItemLiterals.h"
#include "nanobots/rules/AssistantGroup.h"
#include "support/worlds/InEvent.h"
#include "tuning/rules/live/PlaytestLogger.h"
#include "tuning/rules/live/SheetReporter.h"

using namespace engine;
using namespace game;
using testing::ElementsAre;
using PurchaseRecords = InEvent;

TEST_F(PurchaseRecords, PurchasesAreKeyedByTheirRunAndExportedUnderTwelveHeaders) {
    OpenWithoutScene();
    EventTuningTracker tracker;
    tracker.reporter = world().Active().Add("reporter").Add<SheetReporter>();
    AssistantGroup::TurnOnAIMode();
    tracker.OnItemBought(*"item_earth"_item);
    "stat_ascend"_item->SetOwned(3);
    // These are bought after stat_ascend was set to 3, so the primate's key starts with "3_". The
    // bird's key has no such prefix.
    for (const char* id : {"glitch_bird", "item_primate", "item_primate"}) tracker.OnItemBought(ItemInfo::FindItem(id));
    EXPECT_EQ(tracker.reporter->Queued(), 3u);

    // Returns the seventh cell of each line, the header's included, and checks the width of each
    // line on the way.
    auto keysIn = [](const std::filesystem::path& file) {
        std::vector<std::string> keys;
        for (const std::string& line : Split(Trim(*ReadFile(file)), '\n')) {
            EXPECT_EQ(Split(line, ',').size(), 12u) << line;
            keys.push_back(Split(line, ',').at(6));
        }
        return keys;
    };
    EXPECT_THAT(keysIn(tracker.PrintPurchaseData()),
                ElementsAre("Item Info Key", "item_earth", "glitch_bird", "3_item_primate", "3_item_primate"));
    // This export leaves out everything but the earth.
    EXPECT_THAT(keysIn(tracker.PrintPurchaseDataMeta()), ElementsAre("Item Info Key", "item_earth"));
    EXPECT_EQ(tracker.PrintPurchaseDataMeta().filename(), "purchases_reboot_3_2026-01-01_00-00-00.csv");
    // The two kinds of event keep the item's id in different columns, 11 and 9.
    EXPECT_EQ(Split(MainPurchaseEvent(*"item_earth"_item, true).PrintRow(0), ',').at(11), "item_earth");
    EXPECT_EQ(Split(EventPurchaseEvent(*"item_earth"_item).PrintRow(0), ',').at(9), "item_earth");

    // Has to come before the reset, which logs this error. Afterwards the table still has its
    // header but no rows.
    ExpectError("RESET SHEET");
    tracker.ResetPurchase();
    EXPECT_THAT(keysIn(tracker.PrintPurchaseData()), ElementsAre("Item Info Key"));
}

TEST_F(PurchaseRecords, APlaytestHasAReportOfItsOwnInAnEvent) {
    StartRules("philo");
    // The name is stored before the logger is asked for. In an event the report is called only
    // "Tester", and in the main game it has the full name.
    preferences().SetText("playtest-name", "Tester_2");
    PlaytestLogger& logger = PlaytestLogger::Instance();
    EXPECT_EQ(logger.report->name, "Tester");
    EXPECT_EQ(PlaytestLogger::GetUploadSheetId(), "") << "nothing is uploaded unless somebody says where to";
    EXPECT_EQ(logger.CreateArray().size(), 2u);

    auto& log = world().Active().Add("log").Add<Dunmore::Scripts::RuntimeTuningLog>();
    // Gives the log time to gather its keys. The ASSERT below it guards the use of the first key.
    Pass(0.1);
    ASSERT_FALSE(log.eventKeys.empty());
    // The second event is built from the first and adds a count of 4. The first one shows it too,
    // so both share one map of counts.
    Dunmore::Scripts::PurchaseEvent first(log.eventKeys), second(first, {{log.eventKeys[0], 4}});
    EXPECT_EQ(first.itemCounts->at(log.eventKeys[0]), 4);

    OpenWithoutScene(SimulationOrigin::Beyond);
    // Called by hand to make the logger look at the new world. Its rows grow from 2 cells to 11.
    logger.OnSceneLoaded();
    EXPECT_EQ(logger.report->name, "Tester_2");
    EXPECT_EQ(logger.CreateArray().size(), 11u);
    BeyondSim& beyond = world().Active().Add("beyond").Add<BeyondSim>();
    Frame();
    EXPECT_FALSE(beyond.beyondItems.empty());
}
