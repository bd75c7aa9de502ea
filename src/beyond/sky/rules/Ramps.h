#pragma once

// How things fade in and out over the camera's distance.
namespace game::Ramps {

// 0 up to `start`, 1 from `finish` on. Without room between them it is a step at `start`.
inline double FadeIn(double distance, double start, double finish) {
    if (finish <= start) return distance < start ? 0 : 1;
    return std::clamp((distance - start) / (finish - start), 0.0, 1.0);
}
inline double FadeOut(double distance, double start, double finish) { return 1 - FadeIn(distance, start, finish); }

// The distances between which something is seen: in over the first two, out over the last two.
struct Band {
    static constexpr double NEVER = std::numeric_limits<double>::max();
    double inStart = 0, inFinish = 0, outStart = NEVER, outFinish = NEVER;

    double At(double distance) const {
        return FadeIn(distance, inStart, inFinish) * FadeOut(distance, outStart, outFinish);
    }
};

// The next opacity on the way to another one. However the camera leaps, nothing appears or goes all at once.
inline float Approach(float opacity, float wanted, double seconds) {
    constexpr double A_SECOND = 3;
    auto step = float(A_SECOND * seconds);
    return std::clamp(wanted, opacity - step, opacity + step);
}

}   // namespace game::Ramps
