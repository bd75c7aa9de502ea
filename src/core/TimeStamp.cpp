/*
 * Turns points in time into text and back. The month-first pair does the real work: the ISO writer
 * rearranges its output, and the ISO reader rewrites its input into that form, so the checks of
 * ranges stand in ReadTimeStamp alone. A reader answers with no value instead of throwing when a
 * text doesn't fit.
 */
#include "core/TimeStamp.h"

#include <charconv>

namespace game {

using engine::Duration;
using engine::TimePoint;

namespace {

constexpr int64_t TICKS_PER_DAY = 86'400 * Duration::TICKS_PER_SECOND;

// Takes a number of so many digits, and the sign behind it, from the front of the text.
bool Take(std::string_view& text, size_t digits, char sign, int64_t& number) {
    if (text.size() < digits) return false;
    auto [end, error] = std::from_chars(text.data(), text.data() + digits, number);
    // Fewer digits than asked for, as in "5/", leave `end` too early. from_chars also takes a
    // minus, hence the test for negative numbers.
    if (error != std::errc() || end != text.data() + digits || number < 0) return false;
    text.remove_prefix(digits);
    if (!sign) return true;
    if (!text.starts_with(sign)) return false;
    text.remove_prefix(1);
    return true;
}

}   // namespace

std::string WriteTimeStamp(TimePoint time) {
    int64_t ticks = std::max<int64_t>(time.Ticks(), 0);
    // sys_days counts from 1970-01-01, so the days up to then are taken off; an earlier date gives
    // a negative count.
    auto days = std::chrono::days(ticks / TICKS_PER_DAY - TimePoint::UNIX_EPOCH_TICKS / TICKS_PER_DAY);
    std::chrono::year_month_day date{std::chrono::sys_days(days)};
    int64_t seconds = ticks % TICKS_PER_DAY / Duration::TICKS_PER_SECOND;
    return fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", unsigned(date.month()), unsigned(date.day()),
                       int(date.year()), seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string WriteExactTimeStamp(TimePoint time) {
    // Clamped like the ticks in WriteTimeStamp, so that the fraction belongs to the same moment.
    // The zeros in front matter: the reader takes exactly seven digits.
    return fmt::format("{}.{:07}", WriteTimeStamp(time),
                       std::max<int64_t>(time.Ticks(), 0) % Duration::TICKS_PER_SECOND);
}

std::optional<TimePoint> ReadTimeStamp(std::string_view text) {
    int64_t month = 0, day = 0, year = 0, hours = 0, minutes = 0, seconds = 0, ticks = 0;
    bool isRead = Take(text, 2, '/', month) && Take(text, 2, '/', day) && Take(text, 4, ' ', year) &&
                  Take(text, 2, ':', hours) && Take(text, 2, ':', minutes) && Take(text, 2, 0, seconds);
    if (isRead && text.starts_with('.')) {
        text.remove_prefix(1);
        isRead = Take(text, 7, 0, ticks);
    }
    std::chrono::year_month_day date{std::chrono::year(int(year)), std::chrono::month(unsigned(month)),
                                     std::chrono::day(unsigned(day))};
    // The date check refuses days such as 02/30, and left-over text fails, too. Year 0 needs its
    // own test, since chrono accepts it.
    if (!isRead || !text.empty() || !date.ok() || year < 1 || hours > 23 || minutes > 59 || seconds > 59) return {};
    return TimePoint::Date(int(year), unsigned(month), unsigned(day)) +
           Duration::Ticks((hours * 3600 + minutes * 60 + seconds) * Duration::TICKS_PER_SECOND + ticks);
}

std::string WriteIsoTime(TimePoint time) {
    std::string stamp = WriteTimeStamp(time);
    // From "02/28/2026 23:59:58" this takes "2026", "02", "28" and then " 23:59:58", which brings
    // its own space.
    return fmt::format("{}-{}-{}{}", stamp.substr(6, 4), stamp.substr(0, 2), stamp.substr(3, 2), stamp.substr(10));
}

std::optional<TimePoint> ReadIsoTime(std::string_view text) {
    if (text.size() < 10 || text[4] != '-' || text[7] != '-') return ReadTimeStamp(text);
    if (text.ends_with('Z')) text.remove_suffix(1);
    // The length is tested again because a "Z" may just have gone: "2026-02-2Z" has only nine
    // characters left.
    if (text.size() < 10 || (text.size() > 10 && text[10] != ' ' && text[10] != 'T')) return {};
    std::string timeOfDay(text.size() > 10 ? text.substr(11) : "00:00");
    // "2026-02-28T23:59Z" arrives here as "23:59" and is read as "02/28/2026 23:59:00".
    if (timeOfDay.size() == 5) timeOfDay += ":00";
    return ReadTimeStamp(
        fmt::format("{}/{}/{} {}", text.substr(5, 2), text.substr(8, 2), text.substr(0, 4), timeOfDay));
}

}   // namespace game
