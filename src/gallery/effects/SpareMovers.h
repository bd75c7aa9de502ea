#pragma once

#include "engine/motion/Turns.h"
#include "engine/scene/Component.h"
#include "presentation/effects/motion/Movers.h"

namespace game {

// Lets its object's width and height grow and shrink by `range`.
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

// Moves its object clockwise around the object's first place.
class CircleAround final : public engine::Component {
public:
    float RotateSpeed = 5, Radius = 0.1f;

    void OnStart() override { centre = engine::Vector2(object().Position()); }
    void OnFrame() override;

private:
    engine::Vector2 centre{0, 0};
    double angle = 0;
};

// Moves its object round a circle in the plane of two axes, as a point on a wheel moves.
class ConnectingRod final : public engine::Component {
public:
    float radius = 0.25f, rotationsPerSecond = 1, phaseOffsetDegrees = 0;
    engine::Vector3 localAxisX = engine::X_AXIS, localAxisY = engine::Y_AXIS, centerLocalPosition{0, 0, 0};

    void OnFrame() override;

private:
    double turns = 0;
};

// Moves its object straight on for ever.
class MoveTranslateDirection final : public engine::Component {
public:
    enum class Space { World, Self };

    engine::Vector3 speed{0, 0, 0};   // in units a second
    Space space = Space::World;

    void OnFrame() override;
};

// Keeps its object as high as another one, plus the height of `offset`. Sideways the object is moved by `offset` once,
// and is free to move afterwards.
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

// Lets its object fly nose first, and steer for one place after the other within a sphere.
class RandomSmoothMover final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> centerReference;   // the middle of the sphere; null for this object
    float moveSpeed = 3, turnSpeed = 2, sphereRadius = 10, timeToChangeTarget = 3;

    void PickNewTarget();

    void OnStart() override;
    void OnFrame() override;

private:
    engine::Vector3 targetPosition{0, 0, 0};
    float timer = 0;
};

}   // namespace game
