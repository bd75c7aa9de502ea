#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Pointers.h"
#include "tree/gardens/coin/rules/CoinStreak.h"

namespace engine {
class Collider;
class ManualPhysics;
class ParticleSystem;
class RigidBody;
}   // namespace engine

namespace game {

class CoinFlipManager;

// The coin that the player flips with a tap. Its faces lie along z, and the coin shows heads while z points down.
// Lengths and forces are for a play area of the usual size, and grow with it.
class CoinFlipCoin final : public engine::Component, public engine::PointerClickHandler {
public:
    float flipStrength = 15, torqueAmt = 0.5f, xPosScale = 1, zPosScale = 1;
    engine::Ref<engine::RigidBody> rb;
    engine::Ref<engine::Collider> coinCollider, triggerCollider;   // the first bumps into things, the second takes taps

    void Init();   // makes the coin's present place its home
    void ToggleColliders(bool on) const;

    void FlipCoin(const engine::Vector3& pos);   // the coin drifts along the ground at this speed
    void StartDescent();
    void ResetFlip();
    void ResetCoinPosition();
    void FellOutOfBounds();
    bool IsHeadsUp() const;
    engine::Vector3 Home() const;   // the home's place in the world
    float WorldScale() const { return worldScale; }

    void PhysicsUpdateFrame();
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override { hooks = {}; }

private:
    void ApplyGravity() const;
    void CheckFlipStatus();
    void RestartSettling();
    void RevealHeadsOrTails(bool isHeads);

    engine::Ref<CoinFlipManager> manager;   // null before Init
    engine::Ref<engine::ManualPhysics> physicsDriver;
    std::array<engine::ScopedConnection, 2> hooks;
    float worldScale = 1;
    engine::Vector3 defaultCoinPos{0};
    bool isFlipping = false, inDescent = false;
    float lastPositionY = 0;
    double lastContactTime = -INFINITY, settledTime = 0;
    engine::Vector3 settlePosition{0};   // where the coin was when it last moved
    engine::Quaternion settleRotation{1, 0, 0, 0};
    CoinStreak streak;
};

// The inside of a cup, with a trigger on its object. A coin that lands there gets confetti.
class CoinFlipCupTrigger final : public engine::Component {
public:
    static constexpr double ConfettiCooldown = 0.5;

    engine::Ref<engine::ParticleSystem> pfx;
    engine::Ref<engine::Collider> tapCollider;   // enabled while the coin is inside

    void TossCoinOut();   // throws the coin towards its home

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void Clear();

    engine::Ref<CoinFlipCoin> coinInCup;
    double confettiAllowedAt = 0;   // in real time
};

class CoinFlipCupTap final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<CoinFlipCupTrigger> cup;

    void OnPointerClick(engine::PointerEvent&) override { cup->TossCoinOut(); }
};

// A trigger high above the table. For the camera, a coin that touches it is already on its way down.
class CoinFlipCeilingTrigger final : public engine::Component {
public:
    void OnCreate() override;
};

}   // namespace game
