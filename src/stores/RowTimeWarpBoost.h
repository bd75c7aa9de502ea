#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Sells a jump forward in time.
class RowTimeWarpBoost {
public:
    inline static engine::Lasting<bool> timeWarpInProgress = false;
};

}   // namespace game
