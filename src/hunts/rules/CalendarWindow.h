#pragma once

#include "engine/base/Time.h"

namespace engine {
class DataNode;
}

namespace game {

// A stretch of days that comes every year. If its end lies before its start, it runs over New Year.
struct CalendarWindow {
    unsigned startMonth = 1, startDay = 1, endMonth = 1, endDay = 1;

    // The window of one year: from the midnight that begins its first day to the one that begins its last.
    struct Dates {
        engine::TimePoint startDate, endDate;

        bool Contains(engine::TimePoint time) const { return startDate <= time && time <= endDate; }
        float PartLeft(engine::TimePoint now) const;   // 1 until the window opens, and 0 once it has closed
    };
    Dates Around(engine::TimePoint now) const;

    bool IsOpen(engine::TimePoint now) const { return Around(now).Contains(now); }
    bool HasDayOf(engine::TimePoint now) const;   // the whole of its last day counts

    // Reads four numbers from this word on. A day that some years lack is reported, and gives none.
    static std::optional<CalendarWindow> Read(const engine::DataNode& line, size_t word);
};

int YearOf(engine::TimePoint time);
unsigned MonthOf(engine::TimePoint time);

// A line of content/seasons/calendar.txt.
struct Season {
    std::string name;
    CalendarWindow window;
    bool reachesDinosaurs = false;   // the dinosaurs have the season, too, not only the main simulation

    static const std::vector<Season>& All();
    // An unknown name is logged, and its window never opens.
    static const CalendarWindow& WindowOf(std::string_view name);
};

}   // namespace game
