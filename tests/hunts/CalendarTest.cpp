#include <gtest/gtest.h>

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "engine/system/DataFile.h"
#include "gallery/widgets/SpareCalendarGates.h"
#include "hunts/calendar/CalendarGates.h"
#include "hunts/calendar/SeasonalEventLoader.h"
#include "support/WholeGame.h"
#include "ui/UIManager.h"

namespace game {
namespace {

using namespace engine;

TimePoint At(int year, unsigned month, unsigned day, double seconds = 0) {
    return TimePoint::Date(year, month, day) + Duration::Seconds(seconds);
}

TEST(CalendarWindow, WrapsExactlyWhenItsEndLiesBeforeItsStart) {
    struct Case {
        CalendarWindow window;
        TimePoint now;
        int opensIn;
        bool isOpen, hasDay;
    };
    int row = 0;
    for (const Case& each : {Case{{12, 20, 1, 10}, At(2027, 1, 5), 2026, true, true},
                             {{12, 20, 1, 10}, At(2026, 12, 15), 2026, false, false},
                             {{12, 20, 1, 10}, At(2027, 1, 15), 2026, false, false},
                             {{11, 20, 2, 10}, At(2026, 11, 25), 2026, true, true},
                             {{11, 20, 2, 10}, At(2027, 2, 5), 2026, true, true},
                             {{11, 20, 2, 10}, At(2027, 6, 1), 2027, false, false},
                             {{12, 1, 12, 24}, At(2026, 12, 28), 2026, false, false},
                             {{10, 25, 11, 2}, At(2026, 11, 2), 2026, true, true},
                             {{10, 25, 11, 2}, At(2026, 11, 2, 86'399), 2026, false, true},
                             {{10, 25, 11, 2}, At(2026, 11, 3), 2026, false, false}}) {
        SCOPED_TRACE(row++);
        EXPECT_EQ(YearOf(each.window.Around(each.now).startDate), each.opensIn);
        EXPECT_EQ(each.window.IsOpen(each.now), each.isOpen);
        EXPECT_EQ(each.window.HasDayOf(each.now), each.hasDay);
    }
    CalendarWindow holidays{12, 20, 1, 2};
    EXPECT_FLOAT_EQ(holidays.Around(At(2027, 1, 1)).PartLeft(At(2027, 1, 1)), 1.f / 13);
    EXPECT_EQ(holidays.Around(At(2026, 12, 10)).PartLeft(At(2026, 12, 10)), 1);
}

TEST(CalendarWindow, OnADayThatSomeYearsLackIsAFaultOfTheContent) {
    LogWatch log;
    for (const char* text :
         {"season leap 2 29 3 5", "season leap 2 1 2 29", "season odd 13 1 1 1", "season odd 1 257 2 1"}) {
        int faults = DataFile::FaultCount();
        EXPECT_FALSE(CalendarWindow::Read(DataFile::Parse(text, "calendar").Nodes().front(), 2)) << text;
        EXPECT_EQ(DataFile::FaultCount(), faults + 1);
    }
}

using Seasons = WholeGame;

TEST_F(Seasons, EachBringSomething) {
    for (const Season& season : Season::All()) EXPECT_TRUE(Template::Has("season/" + season.name)) << season.name;
}

TEST_F(Seasons, GatesShowAndHideByTheDate) {
    Open();
    auto isShown = [&]<class Gate>(TimePoint now, void (*setUp)(Gate&)) {
        clocks().DetachUtc(now);
        SceneObject& object = ui().object().AddChild("gated");
        object.Add<Gate>(setUp);
        Frame();
        return object.IsActive();
    };
    auto piDay = +[](Calendar_Hide& gate) { gate.LoadConfig({.window = {3, 14, 3, 15}}); };
    EXPECT_TRUE(isShown(At(2026, 3, 14, 43'200), piDay));
    EXPECT_FALSE(isShown(At(2026, 3, 15, 1), piDay));
    auto notForBeginners =
        +[](Calendar_Hide& gate) { gate.LoadConfig({.window = {3, 16, 3, 18}, .dontShowFTUE = true}); };
    EXPECT_FALSE(isShown(At(2026, 3, 17), notForBeginners));
    auto april = +[](Calendar_Hide_After_Date& gate) { gate.window = {4, 1, 4, 7}; };
    EXPECT_FALSE(isShown(At(2026, 4, 3), april));
    EXPECT_TRUE(isShown(At(2026, 4, 8), april));
    auto february = +[](Calender_Show_After_Date& gate) { gate.startMonth = 2, gate.newYear = true; };
    EXPECT_FALSE(isShown(At(2026, 12, 5), february));
    EXPECT_TRUE(isShown(At(2027, 2, 1), february));
}

TEST_F(Seasons, TheLoaderKeepsASeasonToTheEndOfItsLastDayAlsoInAPausedGame) {
    clock.StartAt(At(2026, 7, 2, 86'400 - 90));
    Open();
    auto& loader = ui().object().AddChild("loader").Add<SeasonalEventLoader>([](SeasonalEventLoader& added) {
        added.events = {
            {"season/nothing", {7, 1, 7, 2}}, {"season/pi_day", {7, 1, 7, 2}}, {"season/easter", {7, 1, 7, 2}, false}};
    });
    ExpectError("missing prefab at Resources/season/nothing");
    Lock::Hold stillness = clocks().StandStill();
    Pass(65, 0.25);
    EXPECT_EQ(loader.object().Children().size(), 1u);
    Pass(60, 0.25);
    EXPECT_THAT(loader.object().Children(), testing::IsEmpty());
}

}   // namespace
}   // namespace game
