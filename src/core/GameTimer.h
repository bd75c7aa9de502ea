#pragma once

#include "engine/base/Clocks.h"

namespace game {

// A countdown on the wall clock: it goes on while the game is closed.
struct GameTimer {
    engine::TimePoint startTime;
    engine::Duration duration;

    // Below zero once it is over.
    engine::Duration GetRemainingTime() const { return duration - (engine::clocks().Utc() - startTime); }
    void SetNewStartTime(engine::TimePoint newTime) { startTime = newTime; }

    bool operator==(const GameTimer&) const = default;
};

}   // namespace game
