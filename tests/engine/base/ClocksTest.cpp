#include "engine/base/Clocks.h"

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
