/*
 * Keeps game time, real time and the wall clock, which PassFrame moves on together once a frame.
 * Time scales belong to their holders: the clocks keep weak pointers, so a scale ends when its
 * hold is let go.
 */
#include "engine/base/Clocks.h"

#include "engine/base/Lasting.h"
#include "engine/base/LocalTime.h"

namespace engine {

namespace {
constexpr double MOST_FIXED_STEPS = 13;   // enough for four frames a second
}

Clocks& clocks() {
    static Lasting<Clocks> clocks;
    return clocks;
}

double Clocks::WorkTime() {
    constexpr double ONE_READING = 1e-4;
    // Ten readings make a millisecond, whatever the machine does.
    if (countedWorkTime) return *countedWorkTime += ONE_READING;
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);   // goes on while the machine sleeps
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

TimePoint Clocks::Utc() const {
    if (detachedUtc) return *detachedUtc;
    auto now = std::chrono::system_clock::now().time_since_epoch();
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, Duration::TICKS_PER_SECOND>>;
    return TimePoint::Ticks(TimePoint::UNIX_EPOCH_TICKS + std::chrono::duration_cast<Ticks>(now).count()) - utcBehind;
}

TimePoint Clocks::Local() const { return LocalTime(Utc()); }

double Clocks::TimeScale() const {
    double product = 1;
    for (const auto& held : timeScales) {
        if (auto scale = held.lock()) product *= *scale;
    }
    return product;
}

Lock::Hold Clocks::HoldTimeScale(double scale) {
    // Scales that were let go are cleared out here, so the list doesn't grow with each hold. A
    // negative scale counts as 0.
    std::erase_if(timeScales, [](const auto& held) { return held.expired(); });
    auto hold = std::make_shared<const double>(std::max(0.0, scale));
    timeScales.push_back(hold);
    return hold;
}

int Clocks::PassFrame(double realSeconds) {
    ++frameCount;
    realDeltaTime = realSeconds;
    realTime += realSeconds;
    deltaTime = realSeconds * TimeScale();
    time += deltaTime;
    PassUtc(Duration::Seconds(realSeconds));

    // A tiny tolerance, so that 0.1 s are five steps and not four now and six later.
    fixedTimeLeft += deltaTime;
    double steps = std::floor(fixedTimeLeft / FIXED_STEP + 1e-6);
    // The tolerance can round up to a step that isn't quite due, which would leave a tiny negative
    // rest.
    fixedTimeLeft = std::max(0.0, fixedTimeLeft - steps * FIXED_STEP);
    // All due steps have been subtracted already, so dropped ones don't come back: one second
    // gives 50 steps, of which 13 are run.
    return static_cast<int>(std::min(steps, MOST_FIXED_STEPS));
}

FakeClocks::FakeClocks(TimePoint now) : before(clocks()) { StartAt(now); }

// The copy in "before" must be made first, as this replaces all clocks. HoldUp needs the counted
// work time set here.
void FakeClocks::StartAt(TimePoint now) {
    clocks() = Clocks();
    clocks().DetachUtc(now);
    clocks().countedWorkTime = 0;
}

FakeClocks::~FakeClocks() { clocks() = before; }

}   // namespace engine
