#pragma once

#include "engine/base/Clocks.h"

// Reads the clocks for effects.
namespace game::FrameTime {

// The length of this frame in seconds: of game time, and of real time.
inline float Scaled() { return float(engine::clocks().DeltaTime()); }
inline float Real() { return float(engine::clocks().RealDeltaTime()); }

// Swings between -1 and 1 with game time, at so many radians a second. The swing stays smooth after days of play.
inline float Wave(float speed, float phase = 0) { return float(std::sin(engine::clocks().Time() * speed + phase)); }

}   // namespace game::FrameTime
