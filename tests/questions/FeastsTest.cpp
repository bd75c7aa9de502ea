// Is each season there on its feast?

#include <gtest/gtest.h>

#include "hunts/rules/CalendarWindow.h"

namespace game {

TEST(Feasts, FallIntoTheirSeason) {
    struct Feast {
        std::string_view season;
        unsigned month, day;
        int year = 0;   // 0 stands for every year
    };
    constexpr Feast FEASTS[] = {{"pi_day", 3, 14},       {"halloween", 10, 31},   {"holidays", 12, 24},
                                {"holidays", 12, 25},    {"holidays", 1, 1},      {"easter", 4, 5, 2026},
                                {"easter", 3, 28, 2027}, {"easter", 4, 16, 2028}, {"easter", 4, 1, 2029},
                                {"easter", 4, 21, 2030}, {"easter", 4, 13, 2031}, {"easter", 4, 25, 2038}};
    for (const Feast& feast : FEASTS)
        for (int year = 2026; year < 2039; ++year)
            for (double hour : {0.0, 12.0, 23.9}) {
                if (feast.year && feast.year != year) continue;
                engine::TimePoint now =
                    engine::TimePoint::Date(year, feast.month, feast.day) + engine::Duration::Seconds(hour * 3600);
                EXPECT_TRUE(Season::WindowOf(feast.season).IsOpen(now))
                    << feast.season << " is closed on " << year << "-" << feast.month << "-" << feast.day << " at "
                    << hour;
            }
}

}   // namespace game
