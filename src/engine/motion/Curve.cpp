/*
 * Shapes progress from 0 to 1 into eased progress, and reads values between the keys of a curve.
 * Most easings are written once, as the slow start, and Out and InOut derive the others from it;
 * the bounce is written as the arrival and turned round. Curve sorts its keys once, and At relies
 * on that order for its search.
 */
#include "engine/motion/Curve.h"

#include <numbers>

#include "engine/motion/Hermite.h"

namespace engine {

namespace {

// The soft arrival and the curve with both ends soft follow from the one with the slow start.
template <float (*In)(float)>
float Out(float t) {
    // Time and value are both mirrored: OutQuad(0.25) = 1 - 0.75 * 0.75 = 0.4375.
    return 1 - In(1 - t);
}
template <float (*In)(float)>
float InOut(float t) {
    // Each half is scaled to half the size, so they meet at 0.5.
    return t < 0.5f ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}

}   // namespace

float Linear(float t) { return t; }

float InQuad(float t) { return t * t; }
float OutQuad(float t) { return Out<InQuad>(t); }
float InOutQuad(float t) { return InOut<InQuad>(t); }

float InCubic(float t) { return t * t * t; }
float OutCubic(float t) { return Out<InCubic>(t); }
float InOutCubic(float t) { return InOut<InCubic>(t); }

float InQuart(float t) { return t * t * t * t; }
float OutQuart(float t) { return Out<InQuart>(t); }

// The power alone would give about 0.001 at 0, so the ends are set exactly.
float InExpo(float t) { return t <= 0 ? 0 : t >= 1 ? 1 : std::exp2(10 * t - 10); }
float OutExpo(float t) { return Out<InExpo>(t); }
float InOutExpo(float t) { return InOut<InExpo>(t); }

// Past 1 the root would be of a negative number; the result stays 1 instead.
float InCirc(float t) { return 1 - std::sqrt(std::max(0.0f, 1 - t * t)); }
float OutCirc(float t) { return Out<InCirc>(t); }

float InSine(float t) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); }
float OutSine(float t) { return Out<InSine>(t); }
float InOutSine(float t) { return InOut<InSine>(t); }

float InBack(float t) {
    constexpr float SWING = 1.70158f;
    // Dips to about -0.1 near t = 0.42 before it rises to 1.
    return t * t * ((SWING + 1) * t - SWING);
}
float OutBack(float t) { return Out<InBack>(t); }
float InOutBack(float t) { return InOut<InBack>(t); }

float Smooth(float t) { return glm::smoothstep(0.f, 1.f, t); }

float OutBounce(float t) {
    // HEIGHT is WIDTH squared, so neighbouring arcs meet at exactly 1.
    constexpr float HEIGHT = 7.5625f, WIDTH = 2.75f;
    auto arc = [](float t, float lowest) { return HEIGHT * t * t + lowest; };
    if (t < 1 / WIDTH) return arc(t, 0);
    if (t < 2 / WIDTH) return arc(t - 1.5f / WIDTH, 0.75f);
    if (t < 2.5f / WIDTH) return arc(t - 2.25f / WIDTH, 0.9375f);
    return arc(t - 2.625f / WIDTH, 0.984375f);
}
float InBounce(float t) { return Out<OutBounce>(t); }
float InOutBounce(float t) { return InOut<InBounce>(t); }

Curve::Curve(std::vector<Key> unsorted) : keys(std::move(unsorted)) {
    // Keys at the same time keep their given order, which allows a jump: from that time on, the
    // last of them counts.
    std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    auto after =
        std::upper_bound(keys.begin(), keys.end(), time, [](float time, const Key& key) { return time < key.time; });
    if (after == keys.begin()) return keys.front().value;
    if (after == keys.end()) return keys.back().value;
    const Key &from = after[-1], &to = *after;
    // Never 0, since `from` is at or before `time` and `to` is after it.
    float span = to.time - from.time;
    // Slopes are per unit of time, but Hermite runs from 0 to 1, hence the factor.
    return Hermite(from.value, from.slopeOut * span, to.value, to.slopeIn * span, (time - from.time) / span);
}

}   // namespace engine
