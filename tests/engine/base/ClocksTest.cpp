#include "engine/base/Clocks.h"
#include "engine/base/LocalTime.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Clocks, GoOnWhenTheLastWhoStopsThemHasLetGo) {
    FakeClocks fresh;
    Lock::Hold haste = clocks().HoldTimeScale(3);
    Lock::Hold first = clocks().StandStill(), second = clocks().StandStill();
    first.reset();
    clocks().PassFrame(0.5);
    EXPECT_EQ(clocks().Time(), 0);
    second.reset();
    clocks().PassFrame(0.5);
    EXPECT_EQ(clocks().Time(), 1.5);
    haste.reset();
    clocks().PassFrame(0.5);
    EXPECT_EQ(clocks().Time(), 2);
}

TEST(Clocks, ShowADateByTheTimeThatHoldsOnIt) {
    constexpr TimePoint WINTER = TimePoint::Date(2026, 1, 15), SUMMER = TimePoint::Date(2026, 7, 15);
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", true);
    EXPECT_EQ(LocalTime(WINTER) - WINTER, 3600_s);
    EXPECT_EQ(LocalTime(SUMMER) - SUMMER, 7200_s);
    setenv("TZ", "UTC0", true);
    EXPECT_EQ(LocalTime(SUMMER), SUMMER) << "the player has travelled";
}

TEST(Clocks, LoseNoFixedStepAtFourFramesASecond) {
    FakeClocks fresh;
    int steps = 0;
    for (int i = 0; i < 8; ++i) steps += clocks().PassFrame(0.25);
    EXPECT_EQ(steps * Clocks::FIXED_STEP, 2);
}
