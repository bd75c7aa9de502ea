#pragma once

#include "engine/canvas/Image.h"

// The looks of a simulation that is about to crash. All effects run on real time.
namespace game {

// Glitches come in bursts: each cycle begins at full strength, and is calm for its last part.
struct GlitchSettings {
    float GlitchInterval = 5;   // the length of a cycle, in seconds
    float GlitchRate = 0.9f;    // the part of a cycle that is calm
    float HorizontalResolution = 400, VerticalResolution = 300;
    float WhiteNoiseIntensity = 1, WaveNoiseIntensity = 0.35f;
    bool EnableScanlineGlitch = true, EnableShakeGlitch = true;

    float GlitchStrength() const;   // the present strength, from 0 to 1
};

// Lays noise and scanlines over a panel and shakes one of the panel's children; after a while all of that may fade.
class UIGlitchOverlay final : public engine::Component, public GlitchSettings {
public:
    float OverallAlpha = 1;
    float FadeOutDelay = 0, FadeOutTime = 0;   // in seconds; without a time it never fades
    float ShakeAmplitude = 9;
    engine::Ref<engine::CanvasRect> shakeTarget;
    std::string shakeTargetName = "Crash Holder";   // the child to shake, if none is given

    static UIGlitchOverlay& AddTo(engine::SceneObject& target, float fadeOutDelay, float fadeOutTime);

    float FadeMultiplier() const;
    engine::Vector2 ShakeOffset(float fade) const;

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void Tell(float fade) const;

    engine::Ref<engine::Image> overlay;
    std::shared_ptr<engine::Material> mat;
    engine::Vector2 shakeHome{0, 0};
    double startTime = 0;
};

// While this component is enabled, the picture of the camera beside it looks like damaged footage.
class GlitchCameraShader final : public engine::Component, public GlitchSettings {
public:
    engine::Color GlitchTint;
    bool EnableBlockGlitch = true;
    float strength = 1;   // the strength of the whole effect

    GlitchCameraShader();

    void OnFrame() override;
    void OnDisable() override;
};

}   // namespace game
