#pragma once

// Classes call the semblance Ruzizuded.

#include <deque>

#include "chamber/semblance/SemblancePhaseSettings.h"
#include "presentation/effects/materials/PropertyTint.h"

namespace game {

// Drives the blend shape by which a head of the semblance becomes whole, from 0 to 1, on real time: the shape breathes
// at rest, and builds up under the player's taps. A second mesh does the same a little later. This component also gives
// both meshes their phase's colours.
class RuzizudedPhaseMorph final : public engine::Component {
public:
    static constexpr const char* SHAPE = "Key 1";
    enum class Playback : int { Idle, Held, Transition, EnteringIdle };

    engine::Ref<engine::MeshRenderer> targetRenderer;   // null for the only mesh below this object that has the shape
    engine::Ref<engine::MeshRenderer> altRenderer;

    // The morph of a model. A model without one gets one if exactly one of its meshes has the shape; otherwise the
    // result is null. The phase also goes to the model's cores.
    static RuzizudedPhaseMorph* FindOrCreate(engine::SceneObject& root, std::optional<SingularityPhase> savedPhase);
    static int FindShape(const engine::Mesh* mesh, std::string_view name);   // also finds "something.NAME"; -1 for none

    void BindSettings(SingularityPhase savedPhase);
    std::optional<SingularityPhase> SettingsPhase() const { return phase; }
    const RuzizudedPhaseSettings::Phase& Tuning() const { return RuzizudedPhaseSettings::Tuning(phase); }
    void SetTapColor(const engine::Color& color, float strength);

    float Progress() const { return normal.progress; }
    bool IsAtEnd() const;              // both meshes are whole
    void ResetProgress(float value);   // sets both meshes at once
    void SetProgress(float value) { Dispatch(Playback::Held, value); }
    void BlendTo(float value, float seconds) { Dispatch(Playback::Transition, value, seconds); }
    void PulseTap(float tapProgress);
    void PlayIdle(bool blendFromCurrent);
    void ContinueIdleFrom(const RuzizudedPhaseMorph* source);   // breathes in step with the source

    float AltOffset() const;   // how much later the second mesh is, in seconds
    void SetAltBlendOffsetMultiplier(float value);

    void Advance(float seconds);
    void OnCreate() override;
    void OnAfterFrame() override;
    void OnDestroy() override;

    // --- Called by nobody today

    bool IsConfigured() { return ResolveTarget(); }
    engine::MeshRenderer* ResolvedRenderer() { return ResolveTarget() ? targetRenderer.Get() : nullptr; }

private:
    struct Command {
        double time;
        Playback playback;
        float value, duration;
    };
    struct Motion {
        Playback playback = Playback::Idle;
        float progress = 0.8f, elapsed = 0, start = 0, target = 0, duration = 0;

        void Obey(const Command& command);
        void Advance(float seconds, const RuzizudedPhaseSettings::Phase& tuning);
        bool IsBlending() const { return playback == Playback::Transition || playback == Playback::EnteringIdle; }
        bool IsAtEnd() const { return progress >= 0.99999f && !IsBlending(); }
    };

    bool ResolveTarget();
    void Dispatch(Playback playback, float value, float duration = 0);
    void AlignClocks();
    void JoinAlternate();
    void AdvanceAlternate(float offset);
    void Apply();
    void RefreshAppearance();

    std::optional<SingularityPhase> phase;
    std::optional<PropertyTint> head, outline;
    engine::Color tapColor = engine::CLEAR;
    float tapColorStrength = 0;

    Motion normal, alternate;
    std::deque<Command> pendingAlt;   // the commands that the second mesh has yet to obey
    double clock = 0;
    std::optional<double> alternateClock;
    float altOffsetMultiplier = 1, lastOffset = 0;
};

}   // namespace game
