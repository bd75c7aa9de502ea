#include "core/BigTimeSpan.h"

#include "core/BigDoubleUtil.h"

namespace game {

namespace {

constexpr double MaxExactSeconds = 9007199254740992;   // 2^53: below it a double holds every whole second

BigTimeSpan Split(int64_t seconds) {
    return {.days = seconds / 86400,
            .hours = int(seconds / 3600 % 24),
            .minutes = int(seconds / 60 % 60),
            .seconds = int(seconds % 60)};
}

// Takes the rest of `value` after whole units of `size`, and leaves the number of these units in `value`.
int TakeRest(BigNumber& value, int size) {
    BigNumber units = Floor(value / size);
    BigNumber rest = value - units * size;
    value = units;
    // Where a double no longer holds single seconds, the rest is noise.
    return std::clamp(BigDoubleUtil::DowncastInt(rest), 0, size - 1);
}

}   // namespace

BigTimeSpan BigTimeSpan::FromSeconds(BigNumber seconds) {
    if (seconds >= 0 && seconds < MaxExactSeconds) {
        double exact = BigDoubleUtil::Downcast(seconds);
        // By rounding, a result may be a little below a full second. Then the full second is meant.
        double whole = std::nearbyint(exact);
        return Split(int64_t(std::abs(exact - whole) <= exact * 1e-15 ? whole : exact));
    }
    if (!seconds.IsFinite()) return {.days = seconds};
    BigTimeSpan span;
    span.seconds = TakeRest(seconds, 60);
    span.minutes = TakeRest(seconds, 60);
    span.hours = TakeRest(seconds, 24);
    span.days = seconds;
    return span;
}

BigTimeSpan BigTimeSpan::From(engine::Duration duration) {
    BigTimeSpan span = Split(duration.Ticks() / engine::Duration::TICKS_PER_SECOND);
    span.milliseconds = int(duration.Ticks() % engine::Duration::TICKS_PER_SECOND / 10'000);
    return span;
}

engine::Duration BigTimeSpan::AddTimeSpanWithMaxDays(engine::Duration span, engine::Duration added, int maxDays) {
    return std::min(span + added, engine::Duration::Seconds(maxDays * 86400.0));
}

namespace BigDoubleUtil {

std::string FormatSeconds(const BigTimeSpan& span) {
    BigNumber hours = span.TotalHours();
    if (hours >= 1) return fmt::format("{}:{:02}:{:02}", hours.ToString(), span.minutes, span.seconds);
    return fmt::format("{}:{:02}", span.minutes, span.seconds);
}

std::string FormatSecondsDHMS(BigNumber seconds) {
    BigTimeSpan span = BigTimeSpan::FromSeconds(seconds);
    return fmt::format("{}d:{:02}h:{:02}m:{:02}s", span.days.ToString(), span.hours, span.minutes, span.seconds);
}

}   // namespace BigDoubleUtil

}   // namespace game
