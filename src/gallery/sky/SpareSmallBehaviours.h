#pragma once

#include "beyond/sky/orbits/OrbitMotion.h"
#include "engine/scene/Component.h"

namespace engine {
class MeshRenderer;
class ParticleSystem;
}   // namespace engine

namespace game {

// Scatters a shell of grey stars around its object.
class BeyondCreateStars final : public engine::Component {
public:
    int numberOfStars = 2000;
    float StarDistance = 500;

    void OnCreate() override;
};

// Tells how far production is boosted, and has a speed of the sky for each boost. Nothing reads these speeds.
class SolarGardenTimeManager final : public engine::Component {
public:
    struct MultiplierCase {
        float boostProductionValue = 0, solarModifier = 1;
    };
    std::vector<MultiplierCase> cases;

    static double ReadValue();
};

// Lets the meshes below this object be drawn wherever the camera looks, because a shader moves them far from their
// place.
class BoundsHack final : public engine::Component {
public:
    static void FixRenderer(engine::MeshRenderer& renderer);

    void OnStart() override;
};

// A fixed place, shown relative to an origin that all components of this class share. The camera doesn't change that
// origin.
class SolarOrigin final : public engine::Component {
public:
    DVector3 solarOrigin;

    static int64_t SetGlobalOrigin(const DVector3& origin);   // returns how often the origin has been set
    void ApplyAsOrigin() { SetGlobalOrigin(solarOrigin); }
    bool IsUpToDate() const;

    void OnFrame() override;

private:
    int64_t originToken = 0;
};

// A distance that several orbits can share. Nothing reads it.
class OrbitalSharedConfig final : public engine::Component {
public:
    float fadeDistance = 500;
};

// Switches a motion off and on again at the start, which makes the motion's trail fade in anew.
class CharonToggler final : public engine::Component {
public:
    engine::Ref<OrbitMotion> target;

    void OnStart() override;
};

}   // namespace game
