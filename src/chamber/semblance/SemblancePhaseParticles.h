#pragma once

// Classes call the semblance Ruzizuded.

#include "chamber/semblance/SemblancePhaseSettings.h"
#include "engine/scene/Component.h"

namespace game {

// The particles that drift around the semblance's head in a phase. When the phase changes, the old particles die out
// among the new.
class RuzizudedPhaseParticles final : public engine::Component {
public:
    static RuzizudedPhaseParticles& FindOrCreate(engine::SceneObject& parent);
    static std::string ResourcePath(RuzizudedParticleEffect effect);   // "" if there is none

    // New particles stand in their parent as `pose` does in its own, if there is a `pose`.
    void Show(std::optional<SingularityPhase> phase, engine::SceneObject* pose = nullptr);
    void Clear();   // removes all particles at once

    std::optional<SingularityPhase> CurrentPhase() const { return currentPhase; }

    void OnCreate() override;
    void OnFrame() override;

    // --- For tests and tools

    size_t DrainingCount() const { return draining.size(); }

    // --- Called by nobody today

    RuzizudedParticleEffect CurrentEffect() const { return currentEffect; }
    engine::SceneObject* ActiveInstance() const { return active.Get(); }   // null while no particles play

private:
    void RefreshSettings();

    std::optional<SingularityPhase> currentPhase;
    RuzizudedParticleEffect currentEffect = RuzizudedParticleEffect::None;
    engine::Ref<engine::SceneObject> modelPose, active;
    std::vector<engine::Ref<engine::SceneObject>> draining;
};

}   // namespace game
