#pragma once

#include "engine/base/Lasting.h"

namespace game {

// What stands before the Beyond, on the main tree. Two hundred taps wake it, which are saved; thirty more crack it, and
// those begin anew whenever the game is started.
class BlackHole {
public:
    static constexpr int clickNeededStart = 30;
    inline static engine::Lasting<int> clicksToCrack = clickNeededStart;

    static bool IsAwake();   // the final taps are due

    // Counts a tap of either kind. The last one opens the Beyond and saves; true for that one alone.
    static bool Tap();
};

}   // namespace game
