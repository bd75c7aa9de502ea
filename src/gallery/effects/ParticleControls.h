#pragma once

#include "engine/motion/Path.h"
#include "engine/render/Particles.h"

namespace engine {
class TextRenderer;
}

// What steers, starts or changes a particle system.
namespace game {

class ParticleControl : public engine::Component {
public:
    engine::Ref<engine::ParticleSystem> ps;   // the one beside it, unless another is given

    void OnCreate() override;
};

// Particles leave the middle and turn by right and half right angles, like signals on a circuit board. They move along
// with their system.
class CircuitBoardTraceParticles final : public ParticleControl {
public:
    float speed = 2.5f, speedVariation = 0.6f;
    float turnInterval = 0.18f, turnChance = 0.45f;
    float outwardBias = 0.75f;
    bool lockTo2DPlane = true;
    float spawnRadius = 0.15f;

    engine::Vector3 ChooseCircuitDirection(const engine::Vector3& currentPosition) const;

    void OnAfterFrame() override;

private:
    void InitializeParticle(engine::Particle& particle) const;
};

// Particles run along a path as they age, mirrored about an end point.
class Particle_Path : public ParticleControl {
public:
    engine::Path path;
    float speed = 1;   // along the path
    engine::Ref<engine::SceneObject> endPoint;
    // Its object is turned by `targetRot`, in degrees, less what the objects in `rotations` are turned by.
    engine::Vector3 targetRot{0, 0, 0};
    std::vector<engine::Ref<engine::SceneObject>> rotations;

    void UpdateParticleList();

    void OnAfterFrame() override { UpdateParticleList(); }

protected:
    float ahead = 0;   // how far the particles are shifted along the path's direction
};

class Particle_Path_Moving_End final : public Particle_Path {
public:
    Particle_Path_Moving_End() { ahead = 1; }
};

// The label on the burst of a rank that was reached.
class ParticleRankUpText final : public engine::Component {
public:
    engine::Ref<engine::TextRenderer> txt;

    void setText(std::string_view text) const;
};

// Particles are born far out on their way.
class ParticleZoomIn final : public ParticleControl {
public:
    void OnFrame() override;
};

// A system runs twice as fast for a moment when it comes into view, so that it doesn't look empty.
class Quickstart_PS final : public ParticleControl {
public:
    void QuickstartParticleSystem();
    void RestoreDefaultSpeed();

    void OnStart() override;
    void OnFrame() override;

private:
    float initialSimSpeed = 1;
    bool wasSeen = false;
};

// A system plays while this is enabled.
class BeyondEventPhase final : public ParticleControl {
public:
    void OnEnable() override;
    void OnDisable() override;
};

// The dust around a star: the first tap draws it inwards, the second turns it blue.
class StarVfx final : public engine::Component {
public:
    engine::Ref<engine::ParticleSystem> outerDust, glowDust;
    engine::Color glowColor = engine::Color::Hex(0x805d54);

    void OnBGTap();

    void OnStart() override;

private:
    int tapCounter = 0;
};

}   // namespace game
