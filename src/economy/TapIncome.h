#pragma once

#include "core/Cry.h"
#include "engine/base/Lasting.h"

namespace game {

// What tapping brings. Everything that taps ends here: fingers, surfaces, nanobots.
class TapIncome {
public:
    // What one tap is worth now, in the running simulation: ZEZ, IDEA, SCI or DINO.
    static BigNumber ValueOf(CurrencyType currency);

    struct Paid {
        Cry amount;
        bool isCritical = false;   // it was a double tap
    };
    // Pays a tap, `scale` times as strong as an ordinary one.
    static Paid Pay(CurrencyType currency, double scale = 1, bool allowCritical = false);

    inline static engine::Lasting<int> TapCount = 0;
    inline static engine::Lasting<bool> doNanobotsTap = false;   // every nanobot that runs taps, and none buys
};

}   // namespace game
