#pragma once

#include "engine/base/Clocks.h"

namespace game {

// A countdown on the wall clock: it goes on while the game is closed.
struct GameTimer {
    engine::TimePoint startTime;
    engine::Duration duration;
    // How far the start lies ahead of the clock: the clock was ahead when the timer began, or it is back for a while.
    // Either way the timer counts on until the clock gets there.
    engine::Duration ahead{};

    // Below zero once the countdown is over. It is never longer than at its start, whatever the clock does.
    engine::Duration GetRemainingTime() const {
        engine::Duration passed = engine::clocks().Utc() - startTime;
        if (passed < engine::Duration()) passed += ahead;
        return std::min(duration, duration - passed);
    }

    // To be called now and then. `hasLeapt`: the clock has moved by more than the time since the last call.
    void FollowClock(bool hasLeapt) {
        engine::Duration untilStart = startTime - engine::clocks().Utc();
        bool isAhead = untilStart > engine::Duration();
        if (isAhead) ahead = std::max(ahead, untilStart);
        if (isAhead && GetRemainingTime() > engine::Duration()) return;
        // A clock that leaps past the start was back for a while: the start was right.
        if (isAhead || !hasLeapt) startTime = startTime - ahead;
        ahead = {};
    }

    bool operator==(const GameTimer&) const = default;

    // --- Called by nobody today

    void SetNewStartTime(engine::TimePoint newTime) { startTime = newTime; }
};

}   // namespace game
