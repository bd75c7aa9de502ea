#pragma once

#include <ctime>

#include "engine/base/Time.h"

namespace engine {

// A moment as the player's clock on the wall shows it. Summer time counts if it is in force on that date, not now.
inline TimePoint LocalTime(TimePoint utc) {
    auto seconds = static_cast<std::time_t>(std::floor(utc.UnixSeconds()));
    std::tm local{};
    tzset();   // the player may have travelled with the game open
    localtime_r(&seconds, &local);
    return utc + Duration::Seconds(static_cast<double>(local.tm_gmtoff));
}

}   // namespace engine
