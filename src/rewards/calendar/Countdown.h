#pragma once

#include "engine/base/Time.h"

namespace game {

// Whole seconds that are left, and how a countdown of less than a day reads them: "03:04:05".
inline int SecondsLeft(engine::Duration left) { return int(std::clamp(left.Seconds(), 0.0, 86399.0)); }
inline std::string GetFormattedTime(int seconds) {
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

}   // namespace game
