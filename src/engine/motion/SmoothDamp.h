#pragma once

#include "engine/base/Vector.h"

namespace engine {

// A value that follows its target as if on a soft spring that never swings past it. It takes about `time` seconds to
// arrive, wherever the target goes meanwhile; with a time of 0 the value is there at once.
template <class T>
struct Smoothed {
    T target{};
    float time = 0.5f;
    T speed{};   // the change of the value in a second

    // The value `from`, a step further on its way.
    T Step(const T& from, float seconds);
    void JumpTo(const T& value) { target = value, speed = T{}; }
};

// A step of an angle in degrees, on the shorter way around.
float StepAngle(Smoothed<float>& angle, float from, float seconds);

}   // namespace engine
