#pragma once

// Classes call the semblance Ruzizuded.

#include "chamber/rules/SingularityPhase.h"
#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/motion/Curve.h"

namespace engine {
class DataFile;
}

namespace game {

enum class RuzizudedParticleEffect : int { None, HeadBroken, HeadRebuilt, ThreeHeads, Exploded };

// How the semblance and its chamber look and move in each phase. The content names what differs from the values here.
// Times are seconds, angles degrees.
class RuzizudedPhaseSettings {
public:
    using Color = engine::Color;
    static constexpr const char* ResourcePath = "RuzizudedPhaseSettings";

    struct CoreAppearance {
        engine::Vector3 billboardScale{1};
        Color glowColor{0.425376f, 0.530032f, 0.844f};
        engine::Vector3 wireRotation{0, 0, 50};
    };
    struct MainMeshAppearance {
        Color color{0.104575f, 0.447576f, 0.886792f}, colorB{1, 0, 0.162606f};
        float emissive = 0.5f, sineSpeed = 2, pulsatingSpeed = 0.05f, opacityInner = 1, opacityOuter = 1;
    };
    struct TapEffects {
        float chromaticAberrationMin = 0, chromaticAberrationMax = 150, chromaticAberrationAdd = 50;
        float bloomIntensityMin = 0, bloomIntensityMax = 1;
        float camShakeIntensity = 10, camShakeMoveRange = 0.1f;
        Color vignetteColor, tapMatColor;
        float tapDur = 0.25f;   // how long a flash lasts, and how long the picture takes to calm down, in seconds
    };
    struct Phase {
        RuzizudedParticleEffect particleEffect = RuzizudedParticleEffect::None;
        CoreAppearance core;
        MainMeshAppearance mainMesh;

        // At rest the head breathes between two degrees of wholeness. The offset says how much later its outline
        // follows.
        float idleMaximum = 0.8f, idleMinimum = 0.6f, idleCycleSeconds = 6, altBlendOffsetSeconds = 0;
        Color altOutlineColor{0.158820f, 0.576699f, 0.783019f, 0.901961f};
        engine::Vector3 rotationDegreesPerSecond{0, 20, 0};

        // These values count while the player taps the head into this phase.
        std::string onTapSfx;
        int tapCount = 30;
        float tapBuildupMaximum = 0.6f, tapBlendOvershoot = 0.07f, tapBlendSeconds = 0.16f, settleSeconds = 0.25f;
        TapEffects tapEffects;
        float tapPhaseYRotation = 0, cameraAfterVoiceFieldOfView = 25, cameraAfterTapsFieldOfView = 42;
        float revealHoldSeconds = 5, revealBurstScale = 3, revealBurstLifetime = 3;

        // The look of the chamber around the head.
        bool overrideVignette = false;
        Color vignette = engine::BLACK;
        Color phase2FrameTint{0.753277f, 0.839249f, 0.872f}, phase2PanelsTint{0.784615f, 0.830385f, 0.85f};
        Color beamTintColor{0, 0.006364f, 0.014f}, beamOpeningColor;
        float beamWidth = 1;
        Color skyColor = Color::Hex(0xa9d1e9), equatorColor = Color::Hex(0x7a8cbe), groundColor = Color::Hex(0x5c5f9a);
    };
    // The way in which the chamber makes room for the semblance when it speaks.
    struct Staging {
        float cameraFieldOfView = 42, cameraZoomSeconds = 1.5f, cameraRecenterSeconds = 0.5f;
        engine::Vector3 cameraFocusOffset{5, 0, 0};
        float cameraLookSmoothMultiplier = 0.25f;
        float isolateSeconds = 1, hardwareMoveSeconds = 1.6f;
        float (*isolateEase)(float) = engine::InQuad, (*hardwareMoveEase)(float) = engine::InQuad;
        float topHardwareY = 60, bottomHardwareY = -60;
    };

    std::string onTapStartSfx, onRevealSfx;
    Staging staging;
    Phase& Get(SingularityPhase phase) { return phases[RuzizudedPhaseModels::HeadIndex(phase)]; }

    // The settings of the game. A tool that changes them while the game runs raises OnChanged, and all objects that
    // depend on them follow.
    static RuzizudedPhaseSettings& Load();
    inline static engine::Event<> OnChanged;
    // The settings of a phase; without a phase, the default values above.
    static const Phase& Tuning(std::optional<SingularityPhase> phase);

    // --- For tests and tools

    static void NotifyChanged() { OnChanged.Raise(); }

private:
    explicit RuzizudedPhaseSettings(const engine::DataFile& file);

    std::array<Phase, RuzizudedPhaseModels::AuthoringPhases.size()> phases;
};

}   // namespace game
