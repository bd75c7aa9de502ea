#pragma once

namespace game {

// The nanobots, which tap and buy for the player.
class AutomationManager {
public:
    inline static bool isAutomationBuyModeOn = false;   // they buy by themselves
};

}   // namespace game
