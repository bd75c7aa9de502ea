#pragma once

#include "engine/base/Clocks.h"
#include "engine/base/Lock.h"

namespace game {

// The time in which life earns. A panel holds the world still, but life goes on behind it in real time: a question that
// nobody answers costs nobody a night.
class LifeTime {
public:
    // For whoever stops the game's time, and not life.
    inline static engine::Lock goesOn;

    // Seconds of the present frame.
    static double DeltaTime() {
        const engine::Clocks& clocks = engine::clocks();
        return IsBehindPanel() ? clocks.RealDeltaTime() : clocks.DeltaTime();
    }
    // The whole frame has no game time: what counts in fixed steps makes them by itself.
    static bool IsBehindPanel() { return goesOn && engine::clocks().DeltaTime() == 0; }
};

}   // namespace game
