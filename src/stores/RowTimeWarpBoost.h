#pragma once

namespace game {

// Sells a jump forward in time.
class RowTimeWarpBoost {
public:
    inline static bool timeWarpInProgress = false;
};

}   // namespace game
