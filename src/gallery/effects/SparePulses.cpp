/*
 * Sets the alpha of graphics from the shared beat or from the clock. No phase is stored, so
 * sprites with equal settings stay in step.
 */
#include "gallery/effects/SparePulses.h"

#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "presentation/effects/light/Pulses.h"

using namespace engine;
using std::numbers::pi;

namespace game {

// Needs a pulseSpeed above 0, which OnFrame checks. With a speed of pi, one second bright and none
// faint, a cycle lasts 3 seconds: time 0 gives 0.5, time 1 gives 1 and time 2 gives 0.5 again.
float PulseSprite::EvaluatePulse(double time) const {
    double ramp = pi / pulseSpeed, high = std::max(maxPulseDuration, 0.f), low = std::max(minPulseDuration, 0.f);
    double at = glm::mod<double>(time + ramp / 2, 2 * ramp + high + low);
    // The time that has passed, without the time at rest.
    double ramps = std::min(at, ramp) + std::clamp(at - ramp - high, 0.0, ramp);
    return float(0.5 - 0.5 * std::cos(pulseSpeed * ramps));
}

void PulseSprite::OnFrame() {
    if (!pulse) return sprite.SetAlpha(1);
    if (pulseSpeed <= 0) return sprite.SetAlpha(AlphaInOut::alphaValue());
    sprite.SetAlpha(std::lerp(minAlpha, maxAlpha, EvaluatePulse(clocks().Time() + startOffset)));
}

void SavePulsePrompt::OnFrame() {
    if (border) border->SetAlpha(AlphaInOut::alphaValue());
}

}   // namespace game
