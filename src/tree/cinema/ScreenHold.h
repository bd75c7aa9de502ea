#pragma once

#include "engine/render/Camera.h"
#include "presentation/effects/materials/GlitchEffects.h"

namespace game {

class CinemaController;

// Borrows all that a sequence may do to the picture: the camera's effects, the cinema's glitch and pulses, the rig's
// shake, and the colours of the UI's vignette, bloom and cover. Its end puts them back.
//
//     ScreenHold screen;
//     screen.Effects().bloom.strength = 2;
class ScreenHold {
public:
    ScreenHold();
    ~ScreenHold();
    ScreenHold(const ScreenHold&) = delete;

    engine::ScreenEffects& Effects() const;
    const engine::ScreenEffects& EffectsBefore() const { return effects; }
    const GlitchSettings& GlitchBefore() const { return glitch; }

private:
    engine::Ref<CinemaController> director;
    engine::ScreenEffects effects;
    GlitchSettings glitch;
    bool hadBlocks = false;
    float shakeIntensity = 0, shakeRange = 0;
    std::vector<std::pair<engine::Ref<engine::Image>, engine::Color>> covers;
};

}   // namespace game
