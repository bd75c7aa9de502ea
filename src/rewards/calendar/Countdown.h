#pragma once

#include "engine/base/Time.h"

namespace game {

// Whole seconds that are left, and how a countdown reads them: "03:04:05". After a journey to the west, or with a clock
// that was set back, a player may wait for more than 24 hours.
inline int SecondsLeft(engine::Duration left) { return int(std::clamp(left.Seconds(), 0.0, 359'999.0)); }
inline std::string GetFormattedTime(int seconds) {
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

}   // namespace game
