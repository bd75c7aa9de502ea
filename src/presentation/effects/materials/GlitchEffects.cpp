/*
 * Derives a burst strength from the real-time clock and feeds it to two effects: an overlay with a
 * shaken child on a panel, and the picture of a camera. Since the strength depends on the clock
 * alone, effects with the same interval and rate burst together. The panel effect remembers its
 * start time and the child's resting place when it is created, and needs both in every later
 * frame. Both effects clear up after themselves when they end.
 */
#include "presentation/effects/materials/GlitchEffects.h"

#include "engine/render/Camera.h"
#include "engine/render/RendererMaterials.h"

using namespace engine;

namespace game {

float GlitchSettings::GlitchStrength() const {
    // With the defaults a burst takes 5 * (1 - 0.9) = 0.5 s. The strength is 1 at its start, 0.5
    // after 0.25 s, and 0 from 0.5 s until the next cycle.
    float burst = GlitchInterval * (1 - GlitchRate);
    if (GlitchInterval <= 0 || burst <= 0) return 0;
    return glm::smoothstep(0.f, 1.f, 1 - float(std::fmod(clocks().RealTime(), GlitchInterval)) / burst);
}

// -- Glitches over a panel

UIGlitchOverlay& UIGlitchOverlay::AddTo(SceneObject& target, float fadeOutDelay, float fadeOutTime) {
    return target.Add<UIGlitchOverlay>([&](UIGlitchOverlay& added) {
        added.FadeOutDelay = fadeOutDelay;
        added.FadeOutTime = fadeOutTime;
    });
}

void UIGlitchOverlay::OnCreate() {
    startTime = clocks().RealTime();
    // A target that was given beforehand wins over the name.
    SceneObject* named = shakeTarget || shakeTargetName.empty() ? nullptr : object().FindChild(shakeTargetName);
    if (named) shakeTarget = named->Get<CanvasRect>();
    if (shakeTarget) shakeHome = shakeTarget->AnchoredPosition();

    // A copy of its own lets each overlay fade and be set up separately.
    mat = Material::Find("glitch overlay")->Copy();
    SceneObject& layer = AddRect(object(), "GlitchOverlay").object();
    layer.SetLayer(object().Layer());
    // Keeps a layout on the panel from making room for the overlay.
    layer.Add<LayoutElement>().SetIgnored(true);
    overlay = layer.Add<Image>();
    overlay->SetMaterial(mat);
    overlay->takesPointer = false;
}

float UIGlitchOverlay::FadeMultiplier() const {
    if (FadeOutTime <= 0) return 1;
    // During the delay the quotient is negative, and the clamp holds the result at 1. With a delay
    // of 2 and a time of 4, it is 0.75 after 3 s and 0 from 6 s on.
    return std::clamp(1 - float(clocks().RealTime() - startTime - FadeOutDelay) / FadeOutTime, 0.f, 1.f);
}

Vector2 UIGlitchOverlay::ShakeOffset(float fade) const {
    // A slight tremor remains between bursts: with an amplitude of 9 the child moves by up to
    // about 0.53 each way when calm, and by up to 9 at full strength.
    float amplitude = ShakeAmplitude * (GlitchStrength() * 8 + 0.5f) / 8.5f * fade;
    return Vector2{engine::random().Range(-1.0, 1.0), engine::random().Range(-1.0, 1.0)} * amplitude;
}

void UIGlitchOverlay::OnFrame() {
    float fade = FadeMultiplier();
    if (overlay) overlay->SetEnabled(fade > 0);
    if (fade > 0) Tell(fade);
    // The offset is added to the resting place, not to the last position, so the child can't
    // drift. Any other code that moves the child is overruled each frame.
    if (shakeTarget) shakeTarget->SetAnchoredPosition(shakeHome + (EnableShakeGlitch ? ShakeOffset(fade) : Vector2(0)));
}

void UIGlitchOverlay::Tell(float fade) const {
    static const PropertyId INTERVAL("_GlitchInterval"), RATE("_GlitchRate"), ACROSS("_ResHorizontal"),
        DOWN("_ResVertical"), NOISE("_WhiteNoiseIntensity"), WAVES("_WaveNoiseIntensity"),
        SCANLINES("_ScanlineGlitchEnabled"), ALPHA("_OverallAlpha");
    for (auto [id, value] : {std::pair{INTERVAL, GlitchInterval},
                             {RATE, GlitchRate},
                             {ACROSS, HorizontalResolution},
                             {DOWN, VerticalResolution},
                             {NOISE, WhiteNoiseIntensity},
                             {WAVES, WaveNoiseIntensity},
                             {SCANLINES, EnableScanlineGlitch ? 1.f : 0.f},
                             {ALPHA, fade * OverallAlpha}})
        mat->properties.Set(id, value);
}

void UIGlitchOverlay::OnDestroy() {
    if (shakeTarget) shakeTarget->SetAnchoredPosition(shakeHome);
    // The layer is an object of its own, so it would stay on the panel if the component alone were
    // removed.
    if (overlay) overlay->object().Destroy();
}

// -- Glitches of a camera's picture

GlitchCameraShader::GlitchCameraShader()
    : GlitchSettings{.HorizontalResolution = 640, .VerticalResolution = 480, .WaveNoiseIntensity = 1} {}

void GlitchCameraShader::OnFrame() {
    constexpr float CALM = 0.3f;
    Camera* camera = Get<Camera>();
    if (!camera) return;
    // Between bursts the picture keeps 0.3 of the effect. A burst at half strength gives 0.65,
    // before `strength` scales it.
    camera->effects.glitch = {.strength = std::lerp(CALM, 1.f, GlitchStrength()) * strength,
                              .resolution = {HorizontalResolution, VerticalResolution},
                              .noise = WhiteNoiseIntensity,
                              .waves = WaveNoiseIntensity,
                              .blocks = EnableBlockGlitch,
                              .shake = EnableShakeGlitch,
                              .scanlines = EnableScanlineGlitch,
                              .tint = GlitchTint};
}

void GlitchCameraShader::OnDisable() {
    // The camera keeps what it was last told, so the effect must be reset here.
    if (Camera* camera = Get<Camera>()) camera->effects.glitch = {};
}

}   // namespace game
