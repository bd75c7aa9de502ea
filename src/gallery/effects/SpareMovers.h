#pragma once

#include "engine/motion/Turns.h"
#include "engine/scene/Component.h"
#include "presentation/effects/motion/Movers.h"

namespace game {

// Its width and height grow and shrink by `range`.
class SinScaler final : public engine::Component {
public:
    float range = 1, speed = 1;

    void ResetScaler(float scalePhase) { timer = range * scalePhase; }

    void OnStart() override { baseScale = object().Scale(); }
    void OnFrame() override;

private:
    engine::Vector3 baseScale{1, 1, 1};
    double timer = 0;
};

// Goes round the place where it stood at first, clockwise.
class CircleAround final : public engine::Component {
public:
    float RotateSpeed = 5, Radius = 0.1f;

    void OnStart() override { centre = engine::Vector2(object().Position()); }
    void OnFrame() override;

private:
    engine::Vector2 centre{0, 0};
    double angle = 0;
};

// Runs round a circle in the plane of two axes, as a point on a wheel does.
class ConnectingRod final : public engine::Component {
public:
    float radius = 0.25f, rotationsPerSecond = 1, phaseOffsetDegrees = 0;
    engine::Vector3 localAxisX = engine::X_AXIS, localAxisY = engine::Y_AXIS, centerLocalPosition{0, 0, 0};

    void OnFrame() override;

private:
    double turns = 0;
};

// Moves straight on for ever.
class MoveTranslateDirection final : public engine::Component {
public:
    enum class Space { World, Self };

    engine::Vector3 speed{0, 0, 0};   // in units a second
    Space space = Space::World;

    void OnFrame() override;
};

// Stays as high as another object, plus the height of `offset`. It is moved sideways by `offset` once, and is free to
// move there.
class MatchHeight final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> yTarget;
    engine::Vector3 offset{0, 0, 0};

    void OnAfterFrame() override;

private:
    bool isShifted = false;
};

struct Wander_2D final : Wander {
    Wander_2D() { keepsDepth = true; }
};

// Flies nose first, and steers for one place after the other within a sphere.
class RandomSmoothMover final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> centerReference;   // middle of the sphere; none for its own object
    float moveSpeed = 3, turnSpeed = 2, sphereRadius = 10, timeToChangeTarget = 3;

    void PickNewTarget();

    void OnStart() override;
    void OnFrame() override;

private:
    engine::Vector3 targetPosition{0, 0, 0};
    float timer = 0;
};

}   // namespace game
