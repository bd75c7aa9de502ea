#pragma once

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"

namespace game {

// All that loads while the player plays shares one small part of each frame.
class LoadingFrameBudget {
public:
    static constexpr double BudgetSeconds = 0.004;
    // A step that was begun is finished, and reading a large figure takes about so long.
    static constexpr double LongStepSeconds = 0.002;

    // For one more step. The first caller in a frame starts the watch.
    static bool HasTimeLeft() {
        double now = engine::clocks().WorkTime();
        if (std::exchange(*frame, engine::clocks().FrameCount()) != frame) started = now;
        return now - started + LongStepSeconds < BudgetSeconds;
    }

private:
    inline static engine::Lasting<int64_t> frame = -1;
    inline static engine::Lasting<double> started = 0;
};

}   // namespace game
