#pragma once

#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"
#include "engine/system/Loop.h"
#include "online/rules/backend/BackendGateway.h"

// Time for a player without a screen.
namespace game {

// Lets the player play for so long: all clocks go on, and the game doesn't count it as an absence.
inline void PassWithoutFrames(double seconds) {
    engine::clocks().PassFrame(seconds);
    TimeManager::instance().ResetIdleTimer();
    BackendGateway::UpdateLastActiveTime();
}

// Lets the game notice the absence, and collects what it has earned.
inline void ComeBack() {
    constexpr double UNTIL_THE_GAME_LOOKS = 2.1;
    BackendGateway::UpdateLastActiveTime();
    engine::loop().RunFrame(UNTIL_THE_GAME_LOOKS);
    TimeManager::instance().TakeOfflineIncome();
}

}   // namespace game
