#pragma once

#include "engine/motion/Turns.h"
#include "engine/scene/Component.h"

// Components that let objects bob, breathe, circle and drift with game time. Speeds of swings are in radians a second.
namespace game {

// Moves to and fro along `axis`, around the object's first place.
class SinMovement : public engine::Component {
public:
    engine::Vector3 axis = engine::Y_AXIS;
    float range = 1, speed = 1;

    void OnStart() override { strPos = object().Position(); }
    void OnFrame() override;

protected:
    bool turnsAxis = false;   // the axis turns with the object

private:
    engine::Vector3 strPos{0, 0, 0};
};
struct SinMovementLocal final : SinMovement {
    SinMovementLocal() { turnsAxis = true; }
};

// Lets its object float above and below the origin of the parent, or before and behind it.
class FloatObject final : public engine::Component {
public:
    float amplitude = 1, frequency = 1;
    bool floatZ = false;
    float delay = 0;   // in seconds

    void OnFrame() override;
};

// Lets a swimmer, a child of the pivot, circle the pivot with its nose ahead, while the whole circle bobs.
class Swim final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> pivot, shark;
    float rotSpeed = 20;   // in degrees a second
    float bobHeight = 1, bobSpeed = 1.5f, pivotDistance = 1;

    void OnFrame() override;
};

// Roams around the object's first place. The model turns its z axis away from where it goes.
class Wander : public engine::Component {
public:
    // These values count for the first stretch; later stretches have random ones.
    float speed = 0.5f, directionChangeInterval = 4;
    engine::Ref<engine::SceneObject> model;   // the first child, unless another is given
    bool slerping = false;                    // the model turns more slowly
    bool flat = false;                        // the object keeps its height

    void NewHeadingRoutine();
    void StartingOffset();   // moves the object at once to a place nearby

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

}   // namespace game
