#pragma once

#include "engine/base/Lasting.h"

namespace game {

// A machine with so little memory that the game keeps less ready than it likes to.
class LowMemoryDevice {
public:
    static constexpr int ThresholdMb = 3000;
    static bool IsLowMemoryDevice();
    inline static engine::Lasting<bool> forceLowMemoryForTesting = false;
};

}   // namespace game
