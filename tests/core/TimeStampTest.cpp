/*
 * Checks that time stamps survive writing and reading, down to one tick, and that malformed text
 * is refused.
 */
#include "core/TimeStamp.h"

#include <gtest/gtest.h>

namespace game {

TEST(TimeStamp, ReadsWhatItWrote) {
    // A day has 864,000,000,000 ticks of 100 ns, so this is its last tick, on a leap day.
    engine::TimePoint evening = engine::TimePoint::Date(2028, 2, 29) + engine::Duration::Ticks(863'999'999'999);
    EXPECT_EQ(WriteTimeStamp(evening), "02/29/2028 23:59:59");
    EXPECT_EQ(WriteExactTimeStamp(evening), "02/29/2028 23:59:59.9999999");
    EXPECT_EQ(ReadTimeStamp(WriteExactTimeStamp(evening)), evening);
    // Without a fraction the last 9,999,999 ticks are lost.
    EXPECT_EQ(ReadTimeStamp("02/29/2028 23:59:59"), evening - engine::Duration::Ticks(9'999'999));
    for (const char* text : {"", "NO_VALUE", "02/30/2028 10:00:00", "2/3/2028 10:00:00", "02/03/2028 24:00:00",
                             "02/03/2028 10:00:00 PM"}) {
        EXPECT_FALSE(ReadTimeStamp(text)) << text;
    }
}

}   // namespace game
