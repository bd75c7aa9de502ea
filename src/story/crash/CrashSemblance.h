#pragma once

#include "story/breach/FutureBreachAnimation.h"
#include "story/crash/CrashStructure.h"

namespace engine {
class ParticleSystem;
}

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
    void ResetRecoveryGlows();               // to nothing, from which they grow
    void GrowUpgradeGlows(float progress);   // all but the smallest, which comes with the repair

private:
    struct Glow {
        engine::Ref<engine::SpriteRenderer> renderer;
        engine::Color color;
        engine::Vector3 scale;
    };
    void ReviveCores(float progress) const;
    void LetSpin(bool spins) const;

    engine::Ref<GameViewMapRoom> chamber;
    std::shared_ptr<engine::Material> white;
    MaterialSwap ruzizudedTint;
    std::optional<FirstCrashVisuals::GardenWireframe> ruzizudedWireframe;
    std::vector<Glow> ruzizudedGlows;   // the smallest first
    engine::Ref<engine::SceneObject> fractured;
    engine::Ref<RuzizudedPhaseMorph> fracturedMorph;
};

// The nanobots that mend the semblance. They spiral up from below, circle it with beams of sparks, and leave upwards.
// Angles are degrees, and a progress runs from 0 to 1.
class NanobotRescue {
public:
    NanobotRescue(GameViewMapRoom& chamber, float orbitSpeed, float arrivalDuration, float departureDuration);
    ~NanobotRescue();
    NanobotRescue(const NanobotRescue&) = delete;

    engine::Vector3 ArrivalPoint(int index, float progress) const;
    engine::Vector3 OrbitPoint(int index, float angle) const;
    engine::Vector3 DeparturePoint(int index, float progress, float startDegrees) const;

    void FlyBotsIn(float progress);
    void OrbitBots(float degrees);
    void FlyBotsOut(float progress, float startDegrees);

private:
    struct Bot {
        engine::Ref<engine::SceneObject> object;
        FutureBreachPose rest;
        engine::Quaternion eyeCorrection;   // turns the bot so that its eye is in front, wherever the model has it
        engine::Ref<engine::ParticleSystem> repair;
    };
    void PlaceBot(const Bot& bot, const engine::Vector3& position, const engine::Vector3& direction,
                  float upright) const;

    engine::Ref<GameViewMapRoom> chamber;
    engine::Vector3 middle;
    float arrivalDegrees, departureDegrees;   // how far the ring turns meanwhile
    std::vector<Bot> bots;
};

// A few sparks, for a node that comes back.
void EmitNodeParticles(engine::SceneObject& chamber, const engine::Vector3& place);

}   // namespace game
