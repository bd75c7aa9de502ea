/*
 * Sets the strength of pulsing borders, graphics and canvas groups anew each frame from the
 * real-time clock. The shared beat is worked out from the clock alone, with no state of its own,
 * so everything that reads it stays in step. Each component first remembers the colour it finds on
 * its graphic and then writes a changed version of it every frame.
 */
#include "presentation/effects/light/Pulses.h"

#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"

using namespace engine;
using std::numbers::pi;

namespace game {

float AlphaInOut::lerpValue() {
    // For the first 2 s of real time the value is 0. Then it is a triangle wave: 1 at 2.75 s, back
    // to 0 at 3.5 s.
    constexpr double DELAY = 2, RISE = 0.75;
    return float(1 - std::abs(glm::mod<double>(std::max(clocks().RealTime() - DELAY, 0.0), 2 * RISE) / RISE - 1));
}

void PulseOutline::OnCreate() {
    outline = Get<Image>();
    if (outline) outlineColor = outline->Style().border;
    OnFrame();
}

void PulseOutline::OnFrame() {
    if (!outline) return;
    ImageStyle style = outline->Style();
    // The alpha of `outlineColor` is not used: it gives way to 0, the beat or 1.
    style.border = outlineColor.WithAlpha(!isShown ? 0 : pulse ? AlphaInOut::alphaValue() : 1);
    if (style.glowWidth > 0) style.glow = style.border.Faded(0.5f);
    outline->SetStyle(style);
}

float PulseUIImage::EvaluatePulse(double time, float cyclePeriod, float duration) {
    // The lower limits prevent a division by zero, and a bump longer than its cycle is cut to the
    // cycle. With a period of 4 and a duration of 0.8, the peak comes at 0.4 s, and from 0.8 s to
    // 4 s the result is 0.
    double cycle = std::max<double>(cyclePeriod, 0.01), length = std::clamp<double>(duration, 0.01, cycle);
    double at = glm::mod<double>(time, cycle);
    return at < length ? float(0.5 - 0.5 * std::cos(2 * pi * at / length)) : 0;
}

void PulseUIImage::CacheTargets() {
    if (std::exchange(targetsCached, true)) return;
    target = Tint(object());
    hasGroup = Get<CanvasGroup>();
    imgColor = target.Get();
}

void PulseUIImage::ConfigureTimedColorPulse(const Color& from, const Color& to, float cyclePeriod, float duration) {
    // This must come before the new colours are set: otherwise the later call from OnCreate would
    // overwrite `imgColor` with the graphic's own colour.
    CacheTargets();
    imgColor = from;
    targetColor = to;
    period = cyclePeriod;
    pulseDuration = duration;
    pulse = useTargetColor = useCustomTiming = true;
}

void PulseUIImage::OnFrame() {
    // Without a pulse these values stay: the graphic shows the full target colour, or its own
    // colour at alpha 1.
    float mix = 1, alpha = 1;
    if (pulse) {
        mix = useCustomTiming ? EvaluatePulse(clocks().RealTime(), period, pulseDuration) : AlphaInOut::lerpValue();
        alpha = useCustomTiming ? mix : AlphaInOut::alphaValue();
    }
    if (!hasGroup) {
        target.Set(useTargetColor ? Mix(imgColor, targetColor, mix) : imgColor.WithAlpha(alpha));
    } else if (!useTargetColor) {
        target.SetAlpha(alpha);
    } else if (!std::exchange(hasWarned, true)) {
        LogWarning("Use target color not supported with canvasGroup");
    }
}

}   // namespace game
