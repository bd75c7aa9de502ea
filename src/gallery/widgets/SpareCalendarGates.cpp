/*
 * Sets an object's visibility once, at its start, from the UTC date.
 */
#include "gallery/widgets/SpareCalendarGates.h"

#include "engine/base/Clocks.h"

using namespace engine;

namespace game {

void Calendar_Hide_After_Date::OnStart() { object().SetActive(!window.IsOpen(clocks().Utc())); }

void Calender_Show_After_Date::OnStart() {
    constexpr unsigned DECEMBER = 12;
    TimePoint now = clocks().Utc();
    // With `newYear`, a start in December 2024 compares with 2025.
    int year = YearOf(now) + (newYear && MonthOf(now) == DECEMBER);
    object().SetActive(now >= TimePoint::Date(year, startMonth, startDay));
}

}   // namespace game
