/*
 * Steps a value along a critically damped spring, in closed form, with `speed` carried from one
 * step to the next.
 */
#include "engine/motion/SmoothDamp.h"

namespace engine {

namespace {

float Dot(float a, float b) { return a * b; }
float Dot(const Vector3& a, const Vector3& b) { return glm::dot(a, b); }

}   // namespace

template <class T>
T Smoothed<T>::Step(const T& from, float seconds) {
    if (seconds <= 0) return from;
    float stiffness = 2 / std::max(time, 0.0001f);
    float x = stiffness * seconds;
    float damping = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);   // e^-x, nearly
    T way = from - target;
    T change = (speed + way * stiffness) * seconds;
    T next = target + (way + change) * damping;
    speed = (speed - change * stiffness) * damping;
    // Once past the target, the way to it and the way beyond it point to the same side; the value
    // then lands and stops.
    bool isPast = Dot(target - from, next - target) > 0;
    if (!isPast) return next;
    speed = T{};
    return target;
}

template struct Smoothed<float>;
template struct Smoothed<Vector3>;

float StepAngle(Smoothed<float>& angle, float from, float seconds) {
    Smoothed<float> near = angle;
    // From 350 to a target of 10, the remainder of -340 is 20, so the copy heads for 370.
    near.target = from + std::remainder(angle.target - from, 360.f);
    float next = near.Step(from, seconds);
    angle.speed = near.speed;
    return next;
}

}   // namespace engine
