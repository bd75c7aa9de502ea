#pragma once

#include "engine/base/Lock.h"
#include "engine/base/Time.h"

namespace engine {

// All clocks of the program. The frame loop moves them on; all other code only reads them.
class Clocks {
public:
    static constexpr double FIXED_STEP = 0.02;

    // Game time, in seconds: runs as fast as the time scale says, and stands still while the scale is 0.
    double Time() const { return time; }
    double DeltaTime() const { return deltaTime; }
    double TimeScale() const;
    // Nobody sets the time scale: whoever needs another one holds a scale, and the scales of all holders multiply. Time
    // that stands still goes on when the last holder of a scale of 0 has let go.
    [[nodiscard]] Lock::Hold HoldTimeScale(double scale);
    [[nodiscard]] Lock::Hold StandStill() { return HoldTimeScale(0); }

    // Real time, in seconds since the start of the program. It stays the same within a frame.
    double RealTime() const { return realTime; }
    double RealDeltaTime() const { return realDeltaTime; }

    int64_t FrameCount() const { return frameCount; }

    // Seconds that also pass within a frame, and while the machine sleeps: for the frame loop, and for work that is
    // spread over frames by a budget. On a test's clocks each reading takes a fixed time, so that the machine's speed
    // decides nothing.
    double WorkTime();
    bool IsWorkCounted() const { return countedWorkTime.has_value(); }

    TimePoint Utc() const;
    TimePoint Local() const;

    // The server's time, once somebody has asked it; the wall clock until then.
    TimePoint Server() const { return Utc() + serverOffset; }
    void SetServerTime(TimePoint now) { serverOffset = now - Utc(); }

    // Begins a frame. Answers how many fixed steps are due; steps beyond the limit are dropped.
    int PassFrame(double realSeconds);

    // Frames that make up for a long one come all at once. In each of them it is as late as if it had come in time:
    // this many seconds before the present instant.
    void SetUtcBehind(double seconds) { utcBehind = Duration::Seconds(seconds); }

    // From here on the wall clock moves only with frames and tests, so that hours of play can run in a moment.
    void DetachUtc(TimePoint now) { detachedUtc = now; }
    void PassUtc(Duration passed) {
        if (detachedUtc) detachedUtc = *detachedUtc + passed;
    }

private:
    friend class FakeClocks;

    std::optional<double> countedWorkTime;
    std::vector<std::weak_ptr<const double>> timeScales;   // one for each holder
    double time = 0, deltaTime = 0;
    double realTime = 0, realDeltaTime = 0;
    double fixedTimeLeft = 0;
    int64_t frameCount = 0;
    Duration serverOffset, utcBehind;
    std::optional<TimePoint> detachedUtc;
};

Clocks& clocks();

// Fresh clocks for a test; those of the program come back when it ends.
class FakeClocks {
public:
    explicit FakeClocks(TimePoint now = TimePoint::Date(2026, 1, 1));
    ~FakeClocks();
    FakeClocks(const FakeClocks&) = delete;

    void StartAt(TimePoint now);   // as in a new run of the program
    void PassUtc(Duration passed) { clocks().PassUtc(passed); }
    // Something outside holds the program up, and no frame runs meanwhile.
    void HoldUp(double seconds) { *clocks().countedWorkTime += seconds; }

private:
    Clocks before;
};

}   // namespace engine
