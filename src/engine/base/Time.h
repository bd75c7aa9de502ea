/*
 * Keeps spans and points of time as whole 64-bit ticks, so that sums within the range are exact
 * and comparisons are those of integers. A TimePoint wraps the Duration since its zero and leaves
 * its arithmetic to it, so both stop at the same ends instead of wrapping around. Doubles come in
 * where seconds are converted and where spans are scaled or divided.
 */
#pragma once

namespace engine {

// A span of time, in ticks of 100 ns. A span that is too long for the ticks becomes the longest possible one; damaged
// saves have such times.
class Duration {
public:
    static constexpr int64_t TICKS_PER_SECOND = 10'000'000;

    constexpr Duration() = default;
    static constexpr Duration Ticks(int64_t ticks) {
        Duration duration;
        duration.ticks = ticks;
        return duration;
    }
    // NaN gives the lowest possible span.
    static constexpr Duration Seconds(double seconds) {
        constexpr double LIMIT = 9.2e18;
        double ticks = seconds * TICKS_PER_SECOND;
        // The negated comparison is true for NaN as well. LIMIT lies a little below 2^63, so
        // whatever passes both checks fits the cast, which would be undefined for a larger value.
        if (!(ticks > -LIMIT)) return EndOf(-1);
        if (ticks > LIMIT) return EndOf(1);
        // The cast cuts towards zero, so half a tick is added away from zero first: 2.6 becomes
        // 3.1 and then 3, -2.6 becomes -3.
        return Ticks(static_cast<int64_t>(ticks + (ticks < 0 ? -0.5 : 0.5)));
    }

    constexpr int64_t Ticks() const { return ticks; }
    constexpr double Seconds() const { return static_cast<double>(ticks) / TICKS_PER_SECOND; }

    constexpr auto operator<=>(const Duration&) const = default;
    // The lowest span has no negative in 64 bits; subtracting it from zero gives the highest one
    // instead.
    constexpr Duration operator-() const { return Duration() - *this; }
    constexpr Duration operator+(Duration other) const {
        int64_t sum = 0;
        // A sum overflows only if both sides have the same sign, so the sign of the first tells at
        // which end it stops.
        return __builtin_add_overflow(ticks, other.ticks, &sum) ? EndOf(ticks) : Ticks(sum);
    }
    constexpr Duration operator-(Duration other) const {
        int64_t difference = 0;
        // A difference overflows only towards the side of its first operand. Zero minus the lowest
        // span belongs to the upper end, and EndOf counts zero to that side.
        return __builtin_sub_overflow(ticks, other.ticks, &difference) ? EndOf(ticks) : Ticks(difference);
    }
    // Goes through doubles: beyond 2^53 ticks, about 28 years, single ticks may get lost.
    constexpr Duration operator*(double factor) const { return Seconds(Seconds() * factor); }
    constexpr double operator/(Duration other) const { return static_cast<double>(ticks) / other.ticks; }
    constexpr Duration& operator+=(Duration other) { return *this = *this + other; }
    constexpr Duration& operator-=(Duration other) { return *this = *this - other; }

private:
    static constexpr Duration EndOf(int64_t side) {
        return Ticks(side < 0 ? std::numeric_limits<int64_t>::min() : std::numeric_limits<int64_t>::max());
    }

    int64_t ticks = 0;
};

// A point in time, measured from midnight of 1 January 0001.
class TimePoint {
public:
    static constexpr int64_t UNIX_EPOCH_TICKS = 621'355'968'000'000'000;

    constexpr TimePoint() = default;
    static constexpr TimePoint Ticks(int64_t ticks) { return TimePoint(Duration::Ticks(ticks)); }
    static constexpr TimePoint UnixSeconds(double seconds) {
        return Ticks(UNIX_EPOCH_TICKS) + Duration::Seconds(seconds);
    }
    static constexpr TimePoint Date(int year, unsigned month, unsigned day) {
        using namespace std::chrono;
        // A day that its month lacks runs on into the next one: 31 February 2023 becomes 3 March.
        sys_days days = std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day);
        return Ticks(UNIX_EPOCH_TICKS + days.time_since_epoch().count() * 86'400 * Duration::TICKS_PER_SECOND);
    }

    constexpr int64_t Ticks() const { return passed.Ticks(); }
    constexpr double UnixSeconds() const { return (*this - Ticks(UNIX_EPOCH_TICKS)).Seconds(); }

    constexpr auto operator<=>(const TimePoint&) const = default;
    constexpr TimePoint operator+(Duration duration) const { return TimePoint(passed + duration); }
    constexpr TimePoint operator-(Duration duration) const { return TimePoint(passed - duration); }
    constexpr Duration operator-(TimePoint other) const { return passed - other.passed; }

private:
    explicit constexpr TimePoint(Duration passed) : passed(passed) {}

    Duration passed;
};

inline namespace literals {
constexpr Duration operator""_s(long double seconds) { return Duration::Seconds(static_cast<double>(seconds)); }
// An integer literal such as 2_s finds only this overload, 1.5_s only the other.
constexpr Duration operator""_s(unsigned long long seconds) { return Duration::Seconds(static_cast<double>(seconds)); }
}   // namespace literals

}   // namespace engine
