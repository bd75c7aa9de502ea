#pragma once

#include "engine/base/Clocks.h"

namespace Tarn::Util {

// Answers yes once in each frame, however often it is asked.
class FrameTrigger {
public:
    bool TryTrigger() { return TryTriggerAndGetFrame().first; }
    // True for the first call in a frame. The number is the frame of the call before; -1 for the very first call.
    std::pair<bool, int64_t> TryTriggerAndGetFrame() {
        int64_t before = std::exchange(lastFrame, engine::clocks().FrameCount());
        return {before != lastFrame, before};
    }

    // --- For tests and tools

    bool CheckOnly() const { return lastFrame != engine::clocks().FrameCount(); }

private:
    int64_t lastFrame = -1;
};

}   // namespace Tarn::Util
