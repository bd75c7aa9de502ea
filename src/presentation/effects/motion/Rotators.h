#pragma once

#include "engine/motion/Turns.h"
#include "engine/scene/Component.h"

// Components that let objects spin or swing. Speeds are in degrees a second.
namespace game {

// Lets the object's three angles grow, each at its own speed.
class SpinObject final : public engine::Component {
public:
    engine::Vector3 rotateSpeed{0, 0, 0};
    bool useUnscaledTime = true;   // the object also spins while the game stands still
    bool useLocalSpace = false;

    float DeltaTime() const;

    void OnFrame() override;

private:
    // The angles are kept here, since angles that are read back from a rotation flip at the poles: the object would get
    // stuck there.
    engine::Vector3 angles{0, 0, 0};
    std::optional<engine::Quaternion> lastTurn;
};

// Spins its object about one axis.
class RotationAxis : public engine::Component {
public:
    float speed = 100;
    engine::Vector3 axis = engine::Y_AXIS;

    void OnFrame() override;

protected:
    float boostFactor = 1;   // the speed is multiplied by this while the player's boost runs
};
struct SimpleRotator final : RotationAxis {
    SimpleRotator() { speed = 4; }
};

// Spins its object about the direction in which it faces, as a waiting sign spins.
class FacingRotator : public engine::Component {
public:
    float speed = 100;

    void OnFrame() override;

protected:
    FacingRotator(bool isInWorld, bool usesRealTime) : isInWorld(isInWorld), usesRealTime(usesRealTime) {}

private:
    bool isInWorld, usesRealTime;
};
struct RotationMotion final : FacingRotator {
    RotationMotion() : FacingRotator(false, true) {}
};

// Swings about the world's y axis, around the object's first direction.
class PingPongSinRotation final : public engine::Component {
public:
    float dist = 1;    // in degrees
    float speed = 1;   // in radians of the swing a second

    void OnStart() override { startRotation = object().WorldRotation(); }
    void OnFrame() override;

private:
    engine::Quaternion startRotation{1, 0, 0, 0};
};

// Turns an object further, about its own axes or about the world's.
void TurnInPlace(engine::SceneObject& object, const engine::Quaternion& by);
void TurnInWorld(engine::SceneObject& object, const engine::Quaternion& by);

}   // namespace game
