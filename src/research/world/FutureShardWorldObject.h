#pragma once

#include "engine/motion/Tween.h"
#include "engine/render/Particles.h"
#include "research/rules/PredictionMatrix.h"

namespace game {

// A future's shard in the engine's view: a crystal for each of its two units. It is small and dark until it is
// revealed, and the crystal of the unit that is researched shines.
class FutureShardWorldObject final : public engine::Component {
public:
    static constexpr engine::Duration materializeDuration = engine::Duration::Seconds(3);
    static constexpr float peakTime = 0.5f, peakScale = 2, lockedScaleMultiplier = 0.25f;

    static FutureShardWorldObject& AddTo(engine::SceneObject& parent, const PredictionMatrixHolderDefinition& holder);

    engine::Ref<engine::SceneObject> scaleRoot;
    std::array<engine::Ref<engine::MeshRenderer>, 2> crystals;
    engine::Vector3 FocusPosition() const { return scaleRoot->WorldPosition(); }

    void SetState(bool isClaimed, bool isWaitingActivation, std::optional<PredictionMatrixUnitType> active);

    // The shard grows to twice its size in a white light, and settles. All of it runs on real time.
    void BeginMaterialization(bool playSound);
    void SetMaterializationProgress(float progress);
    void CompleteMaterialization(bool awaitActivation);
    void CancelMaterialization();
    void PlayMaterialization();   // plays the whole growth by itself

    void OnCreate() override;
    void OnEnable() override { ApplyPalette(); }
    void OnDisable() override { CancelMaterialization(); }

private:
    void ApplyPalette();

    const PredictionMatrixHolderDefinition* holder = nullptr;
    engine::Ref<engine::ParticleSystem> dissolveInParticles;
    engine::Ref<engine::SpriteRenderer> dissolveGlow;
    bool claimed = false, waitingActivation = false;
    std::optional<PredictionMatrixUnitType> activePrediction;
    std::optional<float> materialization;   // how far the shard has grown; none while it doesn't grow
    engine::Tween playing;
};

}   // namespace game
