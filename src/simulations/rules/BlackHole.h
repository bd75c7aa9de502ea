#pragma once

#include "engine/base/Lasting.h"

namespace game {

// The black hole on the main tree, behind which the Beyond lies. Two hundred taps wake the black hole, and the game
// saves their number. Thirty more crack it; these are counted anew whenever the game is started.
class BlackHole {
public:
    static constexpr int clickNeededStart = 30;
    inline static engine::Lasting<int> clicksToCrack = clickNeededStart;

    static bool IsAwake();   // only the final taps are left

    // Counts a tap. The last tap opens the Beyond and saves; only for that tap the answer is true.
    static bool Tap();
};

}   // namespace game
