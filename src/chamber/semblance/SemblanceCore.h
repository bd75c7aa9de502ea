#pragma once

// Classes call the semblance Ruzizuded.

#include "chamber/semblance/SemblancePhaseSettings.h"
#include "core/Singleton.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

class SpinObject;

// The light inside a head of the semblance. The phase sets its size, its colour and the spin of its wire.
class RuzizudedCore final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> billboard;
    engine::Ref<engine::SpriteRenderer> glow;
    engine::Ref<SpinObject> wireRot;

    static RuzizudedCore& AddTo(engine::SceneObject& head);
    void BindSettings(std::optional<SingularityPhase> savedPhase);   // without a phase, the core looks as it was built

    void OnCreate() override;

private:
    void RefreshAppearance();

    std::optional<SingularityPhase> phase;
    std::optional<RuzizudedPhaseSettings::CoreAppearance> original;
};

// Keeps the two places on the tree at which the semblance can comment, and hides them from the start.
class RuzizudedPrimarySimManager final : public Singleton<RuzizudedPrimarySimManager> {
public:
    engine::Ref<engine::SceneObject> firstIdeaRuzizuded, realityEngineRuzizuded;

    void OnStart() override;

    // --- Called by nobody today

    // Called when the first idea and the reality engine come. The story's own scenes bring the semblance then.
    void TriggerIdeaRuzizuded() {}
    void TriggerRealityEngineRuzizuded() {}
};

// A soft light that faces the camera.
engine::SpriteRenderer& AddHalo(engine::SceneObject& parent, std::string name, float size, const engine::Color& color);

}   // namespace game
