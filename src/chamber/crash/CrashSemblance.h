#pragma once

#include "chamber/crash/CrashStructure.h"

namespace game {

class RuzizudedPhaseMorph;

// The semblance in the first crash: it throbs faster and faster, becomes a wireframe, bursts into shards, and is put
// together again as a head. Its end gives the ball its looks back; the chamber decides what is shown then.
class CrashSemblance {
public:
    CrashSemblance(GameViewMapRoom& chamber, std::shared_ptr<engine::Material> white);
    ~CrashSemblance();
    CrashSemblance(const CrashSemblance&) = delete;

    void SetRuzizudedCharge(float elapsed, float duration);
    void ShowWireframeRuzizuded();
    void ShowFracturedRuzizuded();
    // With a `progress` of 1 the mended head takes the place of the shards.
    void RepairRuzizuded(float progress, float coreProgress);

    void HideRuzizudedGlows();
    void RestoreRuzizudedGlows();
    void ResetRecoveryGlows();               // sets the glows to nothing, from which they grow
    void GrowUpgradeGlows(float progress);   // grows all but the smallest, which comes with the repair

private:
    struct Glow {
        engine::Ref<engine::SpriteRenderer> renderer;
        engine::Color color;
        engine::Vector3 scale;
    };
    void ShowCores(const engine::Color& tint, float light) const;   // `light` is the size of their wires and glow
    void PauseDeadRotation() const;
    void ResumeDeadRotation() const;

    engine::Ref<GameViewMapRoom> chamber;
    std::shared_ptr<engine::Material> white;
    MaterialSwap ruzizudedTint;
    std::optional<FirstCrashVisuals::GardenWireframe> ruzizudedWireframe;
    std::vector<Glow> ruzizudedGlows;   // the smallest first
    engine::Ref<engine::SceneObject> fractured;
    engine::Ref<RuzizudedPhaseMorph> fracturedMorph;
};

}   // namespace game
