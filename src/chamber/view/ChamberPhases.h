#pragma once

#include "chamber/semblance/SemblancePhaseAppearance.h"

namespace game {

class CameraHandlerTarget;
class GameViewMapRoom;
class RuzizudedPhaseParticles;

// The semblance in the middle of the chamber. Until the breach the semblance is a ball; from then on it is the head of
// the singularity's phase, and the chamber takes on that phase's colours.
class ChamberPhases final : public engine::Component {
public:
    using Phase = std::optional<SingularityPhase>;

    void Init(GameViewMapRoom& chamber);

    // The phase that the chamber still shows, for a cutscene that has yet to show the change.
    Phase heldPhase;
    void SyncRuzizudedHead(bool repaired);   // `repaired` shows the head of the first phase, whole
    void FocusOnRuzizudedAvatar() const;

    // The phase by which the head spins. The room may still look as in another phase.
    Phase SettingsPhase() const { return rotationPhase; }
    Phase SettingsEnvironmentPhase() const { return environmentPhase; }
    void ApplyRuzizudedPhaseEnvironment(Phase phase) { RestoreRuzizudedPhaseSettings(phase, phase); }
    void ApplyRuzizudedPhaseRotation(SingularityPhase phase) { RestoreRuzizudedPhaseSettings(phase, environmentPhase); }
    void RestoreRuzizudedPhaseSettings(Phase rotation, Phase environment);
    std::optional<engine::Color> RuzizudedVignetteColor() const;   // null where the phase has no colour of its own

    RuzizudedPhaseAppearance& PhaseAppearance() { return *appearance; }
    RuzizudedPhaseParticles& StateParticles() const;
    engine::SceneObject& RuzizudedPhaseParent() const;   // spins, and holds heads and particles
    // All objects that show the semblance now, without its particles and words.
    std::vector<engine::SceneObject*> GetRuzizudedPresentationRoots() const;

    void OnDestroy() override;

    // --- For tests and tools

    engine::SceneObject* singularityPhaseGO() const { return head.Get(); }   // null while the semblance is a ball

    // --- Called by nobody today

    void RestoreRuzizudedPhaseEnvironment(Phase phase) { RestoreRuzizudedPhaseSettings(rotationPhase, phase); }

private:
    void RefreshRuzizudedPhaseSettings();

    engine::Ref<GameViewMapRoom> room;
    std::optional<RuzizudedPhaseAppearance> appearance;
    Phase rotationPhase, environmentPhase;
    engine::Ref<engine::SceneObject> head;
};

}   // namespace game
