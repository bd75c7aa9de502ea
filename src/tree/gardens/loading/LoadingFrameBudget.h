#pragma once

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"

namespace game {

// The small part of each frame that everything shares which loads while the player plays.
class LoadingFrameBudget {
public:
    static constexpr double BudgetSeconds = 0.004;
    // How long one step may take, such as reading a large figure. A step that has begun can't be interrupted.
    static constexpr double LongStepSeconds = 0.002;

    // Whether there is time for one more step. The first caller in a frame starts the watch.
    static bool HasTimeLeft() {
        double now = engine::clocks().WorkTime();
        if (std::exchange(*frame, engine::clocks().FrameCount()) != frame) started = now;
        return now - started + LongStepSeconds < BudgetSeconds;
    }

    // --- For tests and tools

    static void Reset() { frame = -1; }   // the next caller starts the watch anew, also in the same frame

private:
    inline static engine::Lasting<int64_t> frame = -1;
    inline static engine::Lasting<double> started = 0;
};

}   // namespace game
