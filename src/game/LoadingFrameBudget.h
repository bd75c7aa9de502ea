#pragma once

#include <chrono>

#include "engine/base/Clocks.h"

namespace game {

// What is made ready while the player plays shares a small part of each frame, however many do so.
class LoadingFrameBudget {
public:
    static constexpr double BudgetSeconds = 0.004;

    // The first who asks in a frame starts the watch.
    static bool HasTimeLeft() {
        auto now = std::chrono::steady_clock::now();
        if (std::exchange(frame, engine::clocks().FrameCount()) != frame) started = now;
        return std::chrono::duration<double>(now - started).count() < BudgetSeconds;
    }

private:
    inline static int64_t frame = -1;
    inline static std::chrono::steady_clock::time_point started;
};

}   // namespace game
