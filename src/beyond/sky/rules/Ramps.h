#pragma once

// How things fade in and out over the camera's distance.
namespace game::Ramps {

// 0 up to `start`, 1 from `finish` on. If `finish` isn't beyond `start`, it is a step at `start`.
inline double FadeIn(double distance, double start, double finish) {
    if (finish <= start) return distance < start ? 0 : 1;
    return std::clamp((distance - start) / (finish - start), 0.0, 1.0);
}
inline double FadeOut(double distance, double start, double finish) { return 1 - FadeIn(distance, start, finish); }

// The distances between which something is seen: it fades in between the first two, and out between the last two.
struct Band {
    static constexpr double NEVER = std::numeric_limits<double>::max();
    double inStart = 0, inFinish = 0, outStart = NEVER, outFinish = NEVER;

    double At(double distance) const {
        return FadeIn(distance, inStart, inFinish) * FadeOut(distance, outStart, outFinish);
    }
};

// The opacity after a step of `seconds` towards `wanted`, so that nothing appears or vanishes at once, even if the
// camera jumps.
inline float Approach(float opacity, float wanted, double seconds) {
    constexpr double A_SECOND = 3;
    auto step = float(A_SECOND * seconds);
    return std::clamp(wanted, opacity - step, opacity + step);
}

}   // namespace game::Ramps
