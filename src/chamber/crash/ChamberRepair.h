#pragma once

#include "engine/scene/Routine.h"

namespace game {

// After the first crash the player finds the chamber broken, and presses one button. The light comes back, nanobots
// mend the semblance, and the room is rebuilt larger: that completes the first part of the breach. Then the player
// looks around for as long as they like.
class ChamberRepair {
public:
    static engine::Routine Play();   // until the player leaves the chamber

    // The player asks to leave. Returns true while a repair runs: it then decides where the player goes.
    static bool TryLeaveFirstCrashChamber();
};

}   // namespace game
