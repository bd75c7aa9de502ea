#pragma once

#include "engine/base/Time.h"

namespace game {

// The daily synthesis: a few Varadodiz every 24 hours, and more at every seventh collection. Days that are missed cost
// nothing. All of its state is a timer and a statistic in the save.
class DailyRiduviManager {
public:
    static constexpr int WEEK = 7;

    // Begins with the first day if there is no timer yet, and cuts a wait that a clock set back has made too long.
    static void Init();

    static bool isDailyRewardAvail();
    static engine::Duration TimeLeft();
    static int DayOfTheWeek();   // the day of the next collection, from 0
    static int AwardOf(int dayOfTheWeek) { return dayOfTheWeek == WEEK - 1 ? 5 : 2; }

    // Pays, starts the next day and saves. Answers what was paid: 0 when nothing was due.
    static int Collect(bool doubled);
};

}   // namespace game
