#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class Renderer;
}   // namespace engine

namespace game {

// Turns a comet so that its forward axis, and with it its tail, points away from the sun. It sheds particles only near
// it.
class CometLookAt final : public engine::Component {
public:
    static constexpr int ORDER = 101;   // after the garden is solved

    engine::Ref<engine::SceneObject> lookAtGO;   // on an orbit, its parent takes the place of this
    engine::Vector3 customPosition{0};           // a true position, for a comet without that
    engine::Ref<engine::SceneObject> modifyGO;   // is turned; its own object, if none
    bool enableEmitDistance = true;
    double maxEmitDistance = 2500;
    std::vector<engine::Ref<engine::ParticleSystem>> trails;   // those below `modifyGO` join them

    void OnCreate() override;
    void OnAfterFrame() override;
};

// The Sun's rays reach as far as the outermost body that the player has.
class SunrayParticleSystem final : public engine::Component {
public:
    engine::Ref<engine::ParticleSystem> ps;

    void OnFixedStep() override;
};

// Lights some renderers from a star of their own instead of the nearest sun.
class LightPositionOverride final : public engine::Component {
public:
    static constexpr int ORDER = 102;

    engine::Ref<engine::SceneObject> lightWorldPositionSource;
    std::vector<engine::Ref<engine::Renderer>> renderers;
    bool updateEveryFrame = false, triggerOnceInUpdate = true;

    void Sync() const;

    void OnAfterFrame() override;
};

}   // namespace game
