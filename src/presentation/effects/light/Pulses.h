#pragma once

#include "engine/animation/Tint.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace game {

// The beat to which everything pulses that calls for attention, so that all pulses are in step. The beat runs on real
// time, the same in every scene: up in 0.75 s and down again.
class AlphaInOut {
public:
    static float lerpValue();                                         // the strength of the beat, from 0 to 1
    static float alphaValue() { return 0.2f + 0.8f * lerpValue(); }   // never quite invisible
};

// Lets the border of the image beside it pulse in the border's colour, and the glow, too, if that has a width.
class PulseOutline final : public engine::Component {
public:
    bool pulse = true;            // if false, the border is steady and opaque
    engine::Color outlineColor;   // at first the border's own colour

    void Show() { isShown = true, OnFrame(); }
    void Hide() { isShown = false, OnFrame(); }
    bool IsShown() const { return isShown; }

    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Ref<engine::Image> outline;
    bool isShown = true;
};

// Lets the alpha of a graphic or a canvas group pulse, or a graphic's colour.
class PulseUIImage final : public engine::Component {
public:
    bool pulse = true;
    bool useTargetColor = false;
    engine::Color imgColor, targetColor;   // `imgColor` is at first the graphic's own colour
    bool useCustomTiming = false;          // with one bump in each period instead of the shared beat
    float period = 4, pulseDuration = 0.8f;

    // The strength of a pulse: from 0 up to 1 and back in the first `duration` seconds of each period, then 0.
    static float EvaluatePulse(double time, float cyclePeriod, float duration);
    void CacheTargets();

    void OnCreate() override { CacheTargets(); }
    void OnFrame() override;

    // --- For tests and tools

    void ConfigureTimedColorPulse(const engine::Color& from, const engine::Color& to, float cyclePeriod,
                                  float duration);

private:
    engine::Tint target;
    bool targetsCached = false, hasGroup = false, hasWarned = false;
};

}   // namespace game
