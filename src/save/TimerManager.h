#pragma once

#include "core/GameTimer.h"
#include "engine/base/OrderedMap.h"

namespace game {

// The countdowns that the player's save remembers by name: cooldowns, research, missions under way, boosts, offers.
// One that is over stays until somebody removes it or starts it again.
class TimerManager {
public:
    // The timers lie in the save record and change with it.
    static engine::OrderedMap<std::string, GameTimer>& timers();

    // Starts over if there is one already; asks for a save.
    static void StartTimer(const std::string& id, engine::Duration duration);
    static bool TimerExists(std::string_view id);
    // Below zero once it is over; zero if there is none.
    static engine::Duration GetRemainingTime(std::string_view id);

    // For timers that exist; any other name is a mistake of the caller and throws.
    static GameTimer& GetGameTimer(std::string_view id);

    // Called every second, so that a timer that began while the clock was ahead doesn't wait for that day.
    static void FollowClock();

    // --- For tests and tools

    // Replaces the duration: pass the old one and what is added.
    static void AddTime(std::string_view id, engine::Duration duration);
    static void CompleteTimers();   // all start over, each with its full duration
    static void ResetTimers() { timers().Clear(); }
};

}   // namespace game
