#include "hunts/rules/CalendarWindow.h"

#include "engine/base/Log.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

namespace {

constexpr Duration DAY = Duration::Seconds(86'400);

std::chrono::year_month_day DayOf(TimePoint time) {
    int64_t days = time.Ticks() / DAY.Ticks() - TimePoint::UNIX_EPOCH_TICKS / DAY.Ticks();
    return std::chrono::sys_days(std::chrono::days(days));
}

bool IsInEveryYear(int month, int day) {
    constexpr std::chrono::year WITHOUT_LEAP_DAY(2001);
    return month >= 1 && month <= 12 && day >= 1 && day <= 31 && (WITHOUT_LEAP_DAY / month / day).ok();
}

}   // namespace

int YearOf(TimePoint time) { return int(DayOf(time).year()); }
unsigned MonthOf(TimePoint time) { return unsigned(DayOf(time).month()); }

float CalendarWindow::Dates::PartLeft(TimePoint now) const {
    return now >= endDate ? 0 : now <= startDate ? 1 : float((endDate - now) / (endDate - startDate));
}

CalendarWindow::Dates CalendarWindow::Around(TimePoint now) const {
    bool wraps = std::pair(endMonth, endDay) < std::pair(startMonth, startDay);
    int year = YearOf(now);
    if (wraps && MonthOf(now) <= endMonth && now < TimePoint::Date(year, startMonth, startDay)) --year;
    return {TimePoint::Date(year, startMonth, startDay), TimePoint::Date(year + wraps, endMonth, endDay)};
}

bool CalendarWindow::HasDayOf(TimePoint now) const {
    Dates dates = Around(now);
    return dates.startDate <= now && now < dates.endDate + DAY;
}

std::optional<CalendarWindow> CalendarWindow::Read(const DataNode& line, size_t word) {
    auto number = [&](size_t index) { return unsigned(line.Int(word + index)); };
    if (IsInEveryYear(line.Int(word), line.Int(word + 1)) && IsInEveryYear(line.Int(word + 2), line.Int(word + 3)))
        return CalendarWindow{number(0), number(1), number(2), number(3)};
    line.Report("a window begins and ends on days that every year has");
    return {};
}

const std::vector<Season>& Season::All() {
    static const std::vector<Season> all = [] {
        std::vector<Season> seasons;
        for (const DataNode& line : DataFile::Load(ContentFolder() / "seasons/calendar.txt")) {
            if (auto window = CalendarWindow::Read(line, 2))
                seasons.push_back({line.Word(1), *window, line.Word(6) == "dinosaurs"});
        }
        return seasons;
    }();
    return all;
}

const CalendarWindow& Season::WindowOf(std::string_view name) {
    static const CalendarWindow NONE;
    auto season = std::ranges::find(All(), name, &Season::name);
    if (season != All().end()) return season->window;
    LogError("The calendar has no season \"{}\"; it never comes", name);
    return NONE;
}

}   // namespace game
