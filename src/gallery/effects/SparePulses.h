#pragma once

#include "engine/animation/Tint.h"
#include "engine/scene/Component.h"

namespace game {

// Lets the alpha of a sprite pulse: with the shared beat, or at a speed of its own.
class PulseSprite final : public engine::Component {
public:
    bool pulse = true;
    float pulseSpeed = -1;   // in radians a second; 0 or less stands for the shared beat
    float minAlpha = 0, maxAlpha = 1;
    float minPulseDuration = 0, maxPulseDuration = 0;   // for how many seconds the sprite stays faint, and bright
    float startOffset = 0;                              // in seconds

    float EvaluatePulse(double time) const;   // the pulse at its own speed, from 0 to 1; half way up at time 0

    void OnCreate() override { sprite = engine::Tint(object()); }
    void OnFrame() override;

private:
    engine::Tint sprite;
};

// Lets the border around the question whether to save pulse.
class SavePulsePrompt final : public engine::Component {
public:
    engine::Ref<engine::Graphic> border;

    void OnFrame() override;
};

}   // namespace game
