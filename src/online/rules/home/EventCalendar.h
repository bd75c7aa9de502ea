#pragma once

#include "engine/base/Time.h"

namespace game {

// Tells which event runs in which week. That follows from the date alone, so it is the same on every machine.
class EventCalendar {
public:
    explicit EventCalendar(std::vector<std::string> turn = {}) : turn(std::move(turn)) {}   // the ids, in their order

    const std::vector<std::string>& Turn() const { return turn; }
    static int64_t WeekAt(engine::TimePoint time);   // below 0 before the first week
    static engine::TimePoint StartOf(int64_t week);
    // The last week up to this one in which the event at this place of the turn began; below 0 if it never has.
    int64_t LastWeekOf(size_t place, int64_t week) const;

    // The schedule of `count` weeks from the present one on, in the form that LteServer reads. Empty without events.
    std::vector<std::string> Entries(engine::TimePoint now, int count) const;

private:
    std::vector<std::string> turn;
};

}   // namespace game
