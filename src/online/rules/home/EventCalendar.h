#pragma once

#include "engine/base/Time.h"

namespace game {

// Tells which event runs in which week. That follows from the date, so it is the same on every machine, until an event
// joins or leaves: what players were once told stands, and the order goes on from there.
class EventCalendar {
public:
    struct Run {
        std::string event;
        int64_t number = 0;   // no other run of the event has it
    };

    explicit EventCalendar(std::vector<std::string> turn = {}) : turn(std::move(turn)) {}   // the ids, in their order

    const std::vector<std::string>& Turn() const { return turn; }
    static int64_t WeekAt(engine::TimePoint time);   // below 0 before the first week
    static engine::TimePoint StartOf(int64_t week);

    std::map<int64_t, Run> told;   // by week
    Run RunOf(int64_t week) const;
    // The last week up to this one for which players were told of the event; below 0 without any.
    int64_t LastWeekOf(std::string_view event, int64_t week) const;

    // The schedule of `count` weeks from the present one on, in the form that LteServer reads. Empty without events.
    std::vector<std::string> Entries(engine::TimePoint now, int count) const;

private:
    std::vector<std::string> turn;
};

}   // namespace game
