#include "online/rules/home/EventCalendar.h"

#include "core/TimeStamp.h"

namespace game {

using namespace engine;

namespace {

constexpr Duration DAY = 86'400_s, WEEK = DAY * 7, RUN = DAY * 5;
constexpr TimePoint FIRST_WEEK = TimePoint::Date(2024, 1, 4) + DAY * 0.5;

}   // namespace

int64_t EventCalendar::WeekAt(TimePoint time) {
    return time < FIRST_WEEK ? -1 : (time - FIRST_WEEK).Ticks() / WEEK.Ticks();
}

TimePoint EventCalendar::StartOf(int64_t week) { return FIRST_WEEK + Duration::Ticks(WEEK.Ticks() * week); }

int64_t EventCalendar::LastWeekOf(size_t place, int64_t week) const {
    return week < int64_t(place) ? -1 : week - (week - int64_t(place)) % std::ssize(turn);
}

std::vector<std::string> EventCalendar::Entries(TimePoint now, int count) const {
    std::vector<std::string> entries;
    for (int64_t week = std::max<int64_t>(WeekAt(now), 0); !turn.empty() && std::ssize(entries) < count; ++week) {
        TimePoint start = StartOf(week);
        entries.push_back(fmt::format("name={}{}?promo={}?start={}?end={}?req=0.1", turn[size_t(week) % turn.size()],
                                      week / std::ssize(turn) + 1, WriteIsoTime(start - WEEK), WriteIsoTime(start),
                                      WriteIsoTime(start + RUN)));
    }
    return entries;
}

}   // namespace game
