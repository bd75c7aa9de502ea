#pragma once

#include "core/SoundId.h"
#include "engine/base/Color.h"
#include "engine/base/Time.h"
#include "engine/motion/Curve.h"

// How long and how strong everything of the breach is. Players tap several times a second: what answers a tap stays
// so small and dim that even the nearest view flashes less than three times a second.
namespace game {

using namespace engine::literals;

struct FutureBreachLineGroupSettings {
    enum class SequenceType { Serial, Parallel, Sequential };   // Serial and Sequential mean the same

    SequenceType sequenceType = SequenceType::Serial;
    engine::Duration drawDuration = 0.3_s;
    engine::Easing drawEase = engine::OutExpo;
};

struct FutureBreachCellSettings {
    engine::Duration drawDuration = 0.3_s, shrinkDuration = 0.3_s, lightDuration = 0.3_s, openDuration = 0.5_s;
    engine::Easing drawEase = engine::OutExpo, shrinkEase = engine::OutExpo, openEase = engine::OutExpo;
    float diamondScale = 0.25f, outerLineShrinkScale = 0.8f;
    engine::Vector3 spinAxis{0, 0, 1};
    float rootSpinSpeed = 90;   // in degrees a second

    engine::Duration implodeDuration = 0.6_s;
    engine::Easing implodeEase = engine::InQuad;
    float implodeRootScale = 2, implodeMdlScale = 1.25f;   // a half swells before it goes
    engine::Color implodeColor = engine::WHITE;
};

struct FutureBreachLayerSettings {
    engine::Duration dissolveDuration = 0.3_s, diamondDuration = 0.6_s;
    engine::Easing dissolveEase = engine::OutExpo, diamondEase = engine::OutExpo;
    float diamondExpansion = 2;
};

struct FutureBreachSequenceSettings {
    int maxClicks = 100;   // if there are more stages than that, each takes one tap

    // -- Effects that answer a tap

    struct Glitch {
        engine::Duration duration;
        float chromatic, shake;
        SoundId sound;
    };
    Glitch minor{0.15_s, 5, 0, "breach1"_sound}, med{0.3_s, 15, 0.003f, "breach2"_sound},
        major{0.4_s, 150, 0.012f, "breach3"_sound};

    // How the picture answers a tap on one layer: the deeper the layer, the stronger.
    struct Band {
        float fisheyeStrength, vortexAngle;
        int membraneParticleCount;
        engine::Color vignetteFlashColor;
    };
    Band l3{0.1f, 0, 8, engine::Color::Hex(0x8a2434)}, l2{0.2f, 2, 16, engine::Color::Hex(0x8a4ab8)},
        l1{0.5f, 10, 32, engine::Color::Hex(0x4aa8c8)};

    bool enableGlitches = true, enableBloom = true, enableFisheye = true, enableVortex = true;
    float bloomPeak = 1.5f;
    engine::Duration bloomDuration = 1_s, fisheyeDuration = 0.3_s, vortexDuration = 0.3_s;
    engine::Duration vignetteFlashDuration = 0.5_s, membraneFlashFadeDuration = 0.2_s;

    // -- The ending

    engine::Duration endingSparkleDuration = 1_s;
    float endingSparkleScale = 1, endingSparkleSpinDegrees = 360;
    engine::Duration endingBreachLineDuration = 2_s, endingBackgroundDissolveDuration = 5_s;
    engine::Easing endingBreachLineEase = engine::OutExpo;
    engine::Color endingDissolveEdgeColor{2, 2, 2, 1};
    float endingDissolveEdgeWidth = 0.02f;
    engine::Duration endingMembraneDrawOutDuration = 5_s, endingRedBGParticlesShrinkDuration = 5_s;
    engine::Easing endingMembraneDrawOutEase = engine::Linear, endingRedBGParticlesShrinkEase = engine::Linear;
    engine::Duration endingFutureRevealDelay = 3_s, endingFutureLineDuration = 3_s, endingRevealFadeDuration = 1_s;
    engine::Easing endingFutureLineEase = engine::InExpo, endingRevealFadeEase = engine::Linear;
    engine::Duration endingCameraZoomDuration = 2.5_s, endingCompletionDelay = 2.5_s;
    std::array<engine::Duration, 3> endingNodeDelays{0.5_s, 2_s, 1.5_s};   // the pause before each step of the ghosts
};

}   // namespace game
