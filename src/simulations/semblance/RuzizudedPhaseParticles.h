#pragma once

#include "engine/scene/Component.h"
#include "simulations/semblance/RuzizudedPhaseSettings.h"

namespace game {

// What drifts around the semblance's head in a phase. When that changes, the old particles die out among the new.
class RuzizudedPhaseParticles final : public engine::Component {
public:
    static RuzizudedPhaseParticles& FindOrCreate(engine::SceneObject& parent);
    static std::string ResourcePath(RuzizudedParticleEffect effect);   // "" for none

    // New particles stand as `pose` does in its parent, if there is one.
    void Show(std::optional<SingularityPhase> phase, engine::SceneObject* pose = nullptr);
    void Clear();   // all at once

    std::optional<SingularityPhase> CurrentPhase() const { return currentPhase; }

    void OnCreate() override;
    void OnFrame() override;

    // --- For tests and tools

    RuzizudedParticleEffect CurrentEffect() const { return currentEffect; }
    size_t DrainingCount() const { return draining.size(); }

private:
    void RefreshSettings();

    std::optional<SingularityPhase> currentPhase;
    RuzizudedParticleEffect currentEffect = RuzizudedParticleEffect::None;
    engine::Ref<engine::SceneObject> modelPose, active;
    std::vector<engine::Ref<engine::SceneObject>> draining;
};

}   // namespace game
