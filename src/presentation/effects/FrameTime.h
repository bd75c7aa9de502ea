#pragma once

#include "engine/base/Clocks.h"

// Reads the clocks for effects.
namespace game::FrameTime {

// The length of this frame in seconds: of game time, and of real time.
inline float Scaled() { return float(engine::clocks().DeltaTime()); }
inline float Real() { return float(engine::clocks().RealDeltaTime()); }

// Swings between -1 and 1 with game time, at so many radians a second. The swing stays smooth after days of play.
inline float Wave(float speed, float phase = 0) { return float(std::sin(engine::clocks().Time() * speed + phase)); }

// How far a walk through noise has come at so many steps a second, in game time. It goes round with the noise, which
// repeats itself, so that the walk stays smooth after days of play.
inline float WayInNoise(double speed, double since = 0) {
    constexpr double PERIOD = 256;
    return float(std::fmod((engine::clocks().Time() - since) * speed, PERIOD));
}

}   // namespace game::FrameTime
