#pragma once

#include "engine/base/Lasting.h"

namespace game {

// A machine with so little memory that the game keeps less content loaded.
class LowMemoryDevice {
public:
    static constexpr int ThresholdMb = 3000;
    static bool IsLowMemoryDevice();
    static engine::Lasting<int64_t> systemMemorySize;   // in MB; 0 if the system doesn't tell
    inline static engine::Lasting<bool> forceLowMemoryForTesting = false;
};

}   // namespace game
