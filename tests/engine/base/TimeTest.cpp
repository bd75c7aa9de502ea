#include "engine/base/Time.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Time, StopsAtTheEndsOfWhatTicksCanHold) {
    constexpr int64_t LEAST = std::numeric_limits<int64_t>::min(), MOST = std::numeric_limits<int64_t>::max();
    constexpr Duration never = Duration::Ticks(LEAST), forever = Duration::Ticks(MOST);
    EXPECT_EQ(forever + 1_s, forever);
    EXPECT_EQ(never - 1_s, never);
    EXPECT_EQ(-never, forever);
    EXPECT_EQ(Duration::Seconds(1e300), forever);
    TimePoint today = TimePoint::Date(2026, 1, 1);
    EXPECT_EQ((today + forever).Ticks(), MOST);
    EXPECT_EQ((today - never).Ticks(), MOST);
    EXPECT_EQ(today - TimePoint::Ticks(LEAST), forever);
    EXPECT_EQ(TimePoint::UnixSeconds(1e300).Ticks(), MOST);
    EXPECT_EQ(today + 1_s - today, 1_s);
}
