#pragma once

#include "engine/base/Clocks.h"
#include "engine/base/Lock.h"

namespace game {

// The time in which the player earns. A panel stops game time, but earning goes on behind it in real time: a question
// that stays open overnight costs nobody the income of that night.
class LifeTime {
public:
    // Held by whoever stops game time while earning goes on.
    inline static engine::Lock goesOn;

    // Seconds of the present frame.
    static double DeltaTime() {
        const engine::Clocks& clocks = engine::clocks();
        return IsBehindPanel() ? clocks.RealDeltaTime() : clocks.DeltaTime();
    }
    // The frame has no game time at all, so no fixed steps come: whoever counts in them makes them from real time.
    static bool IsBehindPanel() { return goesOn && engine::clocks().DeltaTime() == 0; }
};

}   // namespace game
