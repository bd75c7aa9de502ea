#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class PointLight;
}   // namespace engine

namespace game {

// The party of the flatworms: a mirror ball comes down into the ocean, and light and music go wild for a while.
class DanceParty final : public engine::Component {
public:
    static constexpr float LENGTH = 15;   // in seconds, with the drop of the ball
    inline static engine::Ref<DanceParty> instance;

    engine::Ref<engine::SceneObject> discoBall, discoFX;
    engine::Ref<engine::PointLight> oceanLight;
    engine::Ref<engine::ParticleSystem> discoPFX;
    engine::Event<> OnDancePartyStart, OnDancePartyEnd;

    void StartDanceParty();   // a party that runs gets its whole length again
    bool IsOn() const { return discoActive; }

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void TurnOnTheLights();
    void EndDanceParty();

    float discoTimer = 0;
    bool discoActive = false, lightsActive = false;
    engine::Tween ballMoving;
};

// A flatworm in all colours. A tap makes it spin, and three worms that spin at once start the party.
class RaveWorm final : public engine::Component, public engine::PointerDownHandler {
public:
    static constexpr float colorSpeed = 0.5f, rotSpeed = 220, SPIN_SECONDS = 12;

    engine::Ref<engine::SceneObject> worm;   // the worm's figure, a child of this object
    void WormTapped();

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override { StopSpinning(); }
    void OnPointerDown(engine::PointerEvent&) override { WormTapped(); }

    // --- For tests and tools

    static int TotalSpinning() { return totalSpinning; }

private:
    void StopSpinning();
    void UpdateColor() const;

    inline static int totalSpinning = 0;
    engine::Vector3 startRotation{0}, defaultScale{1};
    float spinTimer = 0, timeOffset = 0;
    bool isSpinning = false, isDancing = false;
};

}   // namespace game
