/*
 * Changes alpha, colour, scale and material values over time. Steady swings are tweens that run
 * back and forth, while flicker, scrolling lines and drifting stars add up their progress frame by
 * frame. Flicker counts real time, lines and stars count scaled time.
 */
#include "gallery/effects/Glows.h"

#include "core/Constants.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/materials/OffsetLineTexture.h"

using namespace engine;

namespace game {

// Shows `from` at once, so the object has the right colour before the first step of the tween. The
// lambda holds copies of both colours, because the tween outlives the call.
static Tween SwingColor(Component& owner, const Color& from, const Color& to, float seconds) {
    auto show = [tint = Tint(owner.object()), from, to](float t) { tint.Set(Mix(from, to, t)); };
    show(0);
    return Drive(owner, Duration::Seconds(seconds), show).PingPong();
}

void AlphaColorPingPongImage::OnStart() {
    if (startOnWake) StartPingPong();
}

void AlphaColorPingPongImage::StartPingPong() {
    if (!cg) cg = Get<CanvasGroup>();
    if (cg && !IsPingPonging()) blinking = FadeTo(*cg, 0.3f, 1_s).PingPong();
}

void AlphaColorPingPongImage::StopPingPong() {
    if (!IsPingPonging()) return;
    blinking.Cancel();
    if (cg) cg->SetAlpha(1);
}

void AlphaColorPingPongImage::setColorCallback(const Color& color) const {
    if (img) img->SetColor(color.WithAlpha(1));
}

void AlphaColorPingPong::OnStart() { SwingColor(*this, Tint(object()).Get(), col1, time); }

void AlphaNoise::OnFrame() {
    perlinSample += intensity * FrameTime::Real();
    // The clamp keeps noise outside 0 to 1 from carrying the alpha past its limits.
    sprite.SetAlpha(std::lerp(minAlpha, maxAlpha, std::clamp(PerlinNoise(perlinSample), 0.f, 1.f)));
}

void PulseObjectScale::StartPulse() {
    // Restores the resting scale first. Otherwise a restart in mid-swing would take the swollen
    // size for the resting one.
    OnDisable();
    if (!rect) rect = object();
    // pulseTween holds first the delay and then the pulse, so one Cancel stops whichever is
    // running.
    pulseTween = CallLater(*this, Duration::Seconds(pulseDelay), [this] {
        if (!rect) return;
        restScale = rect->Scale();
        pulseTween = ScaleTo(*rect, pulseScale, Duration::Seconds(pulseTime)).Ease(InOutSine).PingPong();
    });
}

void PulseObjectScale::OnDisable() {
    pulseTween.Cancel();
    if (rect && restScale) rect->SetScale(*restScale);
    restScale.reset();
}

void GlowyBrain::UpdateGlow() { glowing = SwingColor(*this, startColor, endColor, glowDur); }

void GlowyBrain::OnFrame() {
    for (BrainLineData& line : lines) {
        line.scrollAmt += line.scrollSpeed * FrameTime::Scaled();
        if (line.lr) SetTextureOffset(*line.lr, line.scrollOffset + line.scrollAmt);
    }
}

void MovingStarBoostEffect::OnStart() {
    if (!rend) rend = Get<Renderer>();
}

void MovingStarBoostEffect::OnFrame() {
    static const PropertyId COUNT("_Count");
    float goal = orgSpeed * (Constants::BOOST_PRODUCTION > 0 ? 6 : 1);
    // Closes part of the gap each frame: after 0.1 s in a boost, -0.1 moves towards -0.6 and
    // becomes -0.15. The limit of 1 prevents overshooting after a long frame.
    outputSpeed = std::lerp(outputSpeed, goal, std::min(FrameTime::Scaled(), 1.f));
    count += FrameTime::Scaled() / 20 * outputSpeed;
    if (rend) rend->overrides.Set(COUNT, count);
}

}   // namespace game
