#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class Renderer;
}   // namespace engine

namespace game {

// Turns a comet so that its forward axis, and with it its tail, points away from the sun. The comet sheds particles
// only near the sun.
class CometLookAt final : public engine::Component {
public:
    static constexpr int ORDER = 101;   // after the garden is solved

    engine::Ref<engine::SceneObject> lookAtGO;   // a comet on an orbit uses the body that it circles instead
    engine::Vector3 customPosition{0};           // a true position, if there is no lookAtGO
    engine::Ref<engine::SceneObject> modifyGO;   // the object that is turned; the component's own if null
    bool enableEmitDistance = true;
    double maxEmitDistance = 2500;
    // The particles that are shed: all below `modifyGO`, and others.
    std::vector<engine::Ref<engine::ParticleSystem>> trails, extraTrails;

    void OnCreate() override;
    void OnAfterFrame() override;
};

// Lets the Sun's rays reach as far as the outermost body that the player has.
class SunrayParticleSystem final : public engine::Component {
public:
    engine::Ref<engine::ParticleSystem> ps;

    void OnFixedStep() override;
};

// Lights some renderers from a star of their own instead of the nearest sun. Their materials stay as they are.
class SwingStarInstancedLightingOverride final : public engine::Component {
public:
    static constexpr int ORDER = 102;

    engine::Ref<engine::SceneObject> lightWorldPositionSource;
    std::vector<engine::Ref<engine::Renderer>> renderers;
    bool updateEveryFrame = false, triggerOnceInUpdate = true;

    void Sync() const;

    void OnAfterFrame() override;
};

}   // namespace game
