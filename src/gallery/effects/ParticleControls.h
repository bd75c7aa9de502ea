#pragma once

#include "engine/motion/Path.h"
#include "engine/render/Particles.h"

namespace engine {
class TextRenderer;
}

// Components that steer, start or change a particle system.
namespace game {

class ParticleControl : public engine::Component {
public:
    engine::Ref<engine::ParticleSystem> ps;   // the system beside this component, unless another is given

    void OnCreate() override;
};

// Lets particles leave the middle and turn by right and half right angles, like signals on a circuit board. The
// particles move along with their system.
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

// Lets particles run along a path as they age, mirrored about an end point.
class Particle_Path : public ParticleControl {
public:
    engine::Path path;
    float speed = 1;   // how fast particles run along the path
    engine::Ref<engine::SceneObject> endPoint;
    // The object's turn is `targetRot`, in degrees, less the turns of the objects in `rotations`.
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

// Writes the label on the burst for a new rank.
class ParticleRankUpText final : public engine::Component {
public:
    engine::Ref<engine::TextRenderer> txt;

    void setText(std::string_view text) const;
};

// Lets particles appear far out on their way.
class ParticleZoomIn final : public ParticleControl {
public:
    void OnFrame() override;
};

// Runs a system twice as fast for a moment when it comes into view, so that it doesn't look empty.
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

// Plays a system while this component is enabled.
class BeyondEventPhase final : public ParticleControl {
public:
    void OnEnable() override;
    void OnDisable() override;
};

// Lets taps change the dust around a star: the first draws the dust inwards, the second turns it blue.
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
