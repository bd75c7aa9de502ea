#pragma once

#include "engine/base/Clocks.h"

namespace game {

// A countdown on the wall clock: it goes on while the game is closed.
struct GameTimer {
    engine::TimePoint startTime;
    engine::Duration duration;

    // Below zero once the countdown is over. If the clock was set back, the wait is no longer than at the start.
    engine::Duration GetRemainingTime() const {
        return std::min(duration, duration - (engine::clocks().Utc() - startTime));
    }

    bool operator==(const GameTimer&) const = default;

    // --- For tests and tools

    void SetNewStartTime(engine::TimePoint newTime) { startTime = newTime; }
};

}   // namespace game
