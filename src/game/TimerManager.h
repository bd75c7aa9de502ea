#pragma once

#include "engine/base/OrderedMap.h"
#include "game/GameTimer.h"

namespace game {

// The countdowns that the player's save remembers by name: cooldowns, research, missions under way, boosts, offers.
// One that is over stays until somebody removes it or starts it again.
class TimerManager {
public:
    // They lie in the save record and change with it.
    static engine::OrderedMap<std::string, GameTimer>& timers();

    static void StartTimer(const std::string& id,
                           engine::Duration duration);   // starts over if there is one; asks for a save
    static bool TimerExists(std::string_view id);
    static engine::Duration GetRemainingTime(
        std::string_view id);   // below zero once it is over; zero if there is none

    // For timers that exist; any other name is a mistake of the caller and throws.
    static GameTimer& GetGameTimer(std::string_view id);
    static void AddTime(std::string_view id,
                        engine::Duration duration);   // replaces the duration: pass the old one and what is added

    static void CompleteTimers();   // all start over, each with its full duration
    static void ResetTimers() { timers().Clear(); }

    // The computer's clock was set by this much: what had an hour left still has an hour left.
    static void FollowClock(engine::Duration change);
};

}   // namespace game
