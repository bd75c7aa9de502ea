#pragma once

#include "core/BigNumber.h"
#include "core/CurrencyType.h"
#include "engine/base/Lasting.h"

namespace game {

// The nanobots, which tap and buy for the player.
class AutomationManager {
public:
    inline static engine::Lasting<bool> isAutomationBuyModeOn = false;   // they buy by themselves

    static int GetTotalNanobots() { return 0; }
    static BigNumber GetNanobotTapPower(CurrencyType) { return 0; }   // what a tap of theirs brings
};

}   // namespace game
