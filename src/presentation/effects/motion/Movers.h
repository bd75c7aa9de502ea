#pragma once

#include "engine/motion/Turns.h"
#include "engine/scene/Component.h"

// Things that bob, breathe, circle and drift with game time. Speeds of swings are in radians a second.
namespace game {

// To and fro along `axis`, around the place where it stood at first.
class SinMovement : public engine::Component {
public:
    engine::Vector3 axis = engine::Y_AXIS;
    float range = 1, speed = 1;

    void OnStart() override { strPos = object().Position(); }
    void OnFrame() override;

protected:
    bool turnsAxis = false;   // with its object

private:
    engine::Vector3 strPos{0, 0, 0};
};
struct SinMovementLocal final : SinMovement {
    SinMovementLocal() { turnsAxis = true; }
};

// Its width and height breathe by `range`.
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

// Floats above and below the origin of its parent, or before and behind it.
class FloatObject final : public engine::Component {
public:
    float amplitude = 1, frequency = 1;
    bool floatZ = false;
    float delay = 0;   // in seconds

    void OnFrame() override;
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

// A point on a wheel that lies between two axes.
class ConnectingRod final : public engine::Component {
public:
    float radius = 0.25f, rotationsPerSecond = 1, phaseOffsetDegrees = 0;
    engine::Vector3 localAxisX = engine::X_AXIS, localAxisY = engine::Y_AXIS, centerLocalPosition{0, 0, 0};

    void OnFrame() override;

private:
    double turns = 0;
};

// Straight on for ever.
class MoveTranslateDirection final : public engine::Component {
public:
    enum class Space { World, Self };

    engine::Vector3 speed{0, 0, 0};   // in units a second
    Space space = Space::World;

    void OnFrame() override;
};

// Stays as high as another object, plus `offset`. To the side it is shifted once, and otherwise free.
class MatchHeight final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> yTarget;
    engine::Vector3 offset{0, 0, 0};

    void OnAfterFrame() override;

private:
    bool isShifted = false;
};

// A swimmer, a child of the pivot, circles it with its nose ahead, while the whole circle bobs.
class Swim final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> pivot, shark;
    float rotSpeed = 20;   // in degrees a second
    float bobHeight = 1, bobSpeed = 1.5f, pivotDistance = 1;

    void OnFrame() override;
};

// Roams around the place where it stood at first. Its model turns its z axis away from where it goes.
class Wander : public engine::Component {
public:
    float speed = 0.5f, directionChangeInterval = 4;   // of the first stretch; later ones throw their own
    engine::Ref<engine::SceneObject> model;            // the first child, unless another is given
    bool slerping = false;                             // turns more slowly
    bool flat = false;                                 // keeps its height

    void NewHeadingRoutine();
    void StartingOffset();   // jumps somewhere near

    void OnStart() override;
    void OnFrame() override;

protected:
    bool keepsDepth = false;

private:
    const engine::Vector3& Home();
    void TurnModel();

    std::optional<engine::Vector3> strPos;
    engine::Vector3 heading{0, 0, 0};
    float timer = 0;
};
struct Wander_2D final : Wander {
    Wander_2D() { keepsDepth = true; }
};

// Flies nose first, and steers for one place after the other within a sphere.
class RandomSmoothMover final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> centerReference;   // itself, unless another is given
    float moveSpeed = 3, turnSpeed = 2, sphereRadius = 10, timeToChangeTarget = 3;

    void PickNewTarget();

    void OnStart() override;
    void OnFrame() override;

private:
    engine::Vector3 targetPosition{0, 0, 0};
    float timer = 0;
};

}   // namespace game
