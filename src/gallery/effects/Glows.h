#pragma once

#include "engine/animation/Tint.h"
#include "engine/motion/Tween.h"
#include "engine/render/Renderer.h"

// Components that let things fade, glow or twinkle, each in its own time.
namespace game {

// Lets a canvas group blink until it is stopped. Starting or stopping it twice does no harm.
class AlphaColorPingPongImage final : public engine::Component {
public:
    engine::Ref<engine::Graphic> img;
    engine::Ref<engine::CanvasGroup> cg;   // the group beside this component, unless another is given
    bool startOnWake = true;

    void StartPingPong();
    void StopPingPong();   // makes the group opaque again
    bool IsPingPonging() const { return blinking.IsRunning(); }
    void setColorCallback(const engine::Color& color) const;

    void OnStart() override;

private:
    engine::Tween blinking;
};

// Changes its object's colour to `col1` and back for ever.
class AlphaColorPingPong final : public engine::Component {
public:
    engine::Color col1;
    float time = 0.8f;   // how long each way takes, in seconds

    void OnStart() override;
};

// Lets a sprite flicker.
class AlphaNoise final : public engine::Component {
public:
    float minAlpha = 0, maxAlpha = 1;
    float intensity = 1;   // how fast the sprite flickers

    void OnCreate() override { sprite = engine::Tint(object()); }
    void OnFrame() override;

private:
    engine::Tint sprite;
    float perlinSample = 0;
};

// Lets an object swell and shrink while this component is enabled, and then leaves it as large as it was.
class PulseObjectScale final : public engine::Component {
public:
    float pulseDelay = 0.5f, pulseScale = 1.1f, pulseTime = 0.5f;
    engine::Ref<engine::SceneObject> rect;   // this component's object, unless another is given

    void StartPulse();

    void OnEnable() override { StartPulse(); }
    void OnDisable() override;

private:
    engine::Tween pulseTween;
    std::optional<engine::Vector3> restScale;   // null until the pulse has begun
};

// A line whose picture runs along it.
struct BrainLineData {
    engine::Ref<engine::LineRenderer> lr;
    float scrollSpeed = 1, scrollOffset = 0, scrollAmt = 0;
};

// A brain that slowly brightens and darkens, while thoughts run along its lines.
class GlowyBrain final : public engine::Component {
public:
    std::vector<BrainLineData> lines;
    engine::Color startColor = engine::Color::Hex(0x1f1b18), endColor = engine::Color::Hex(0x3e342e);
    float glowDur = 5;

    void UpdateGlow();   // lets the glow begin from the start

    void OnStart() override { UpdateGlow(); }
    void OnFrame() override;

private:
    engine::Tween glowing;
};

// Lets stars drift by, six times as fast during a boost. The material reads how far the stars have come in "_Count".
class MovingStarBoostEffect final : public engine::Component {
public:
    engine::Ref<engine::Renderer> rend;   // the renderer beside this component, unless another is given
    float orgSpeed = -0.1f;

    void OnStart() override;
    void OnFrame() override;

private:
    float outputSpeed = -0.1f, count = 0;
};

}   // namespace game
