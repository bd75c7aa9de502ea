#pragma once

#include "engine/base/Time.h"

namespace game {

// Points in time as saves keep them: "02/28/2026 23:59:58", whatever the player's language is.
std::string WriteTimeStamp(engine::TimePoint time);
// A point in time with all its digits: "02/28/2026 23:59:58.1234567".
std::string WriteExactTimeStamp(engine::TimePoint time);
// Reads both forms; none for any other text.
std::optional<engine::TimePoint> ReadTimeStamp(std::string_view text);

// Points in time as services write them: "2026-02-28 23:59:58". The reader also takes a "T" for the space and a "Z" at
// the end, does without seconds or the whole time of day, and knows the form above.
std::string WriteIsoTime(engine::TimePoint time);
std::optional<engine::TimePoint> ReadIsoTime(std::string_view text);

}   // namespace game
