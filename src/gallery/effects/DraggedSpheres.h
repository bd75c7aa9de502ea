#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

// A globe that the player grabs and spins, with a finger or the mouse. When the player lets go, the globe spins on as
// fast as it was dragged last, and slows down. It needs a collider beside it.
class DragSpinner : public engine::Component, public engine::PointerDownHandler, public engine::PointerUpHandler {
public:
    float rotationSpeed = 1;
    float lerpSpeed = 1;                        // how fast the globe slows down
    bool horizontal = false;                    // the globe turns about the vertical axis only
    bool SwitchRotationOnPortaitMode = false;   // the drag's axes change places in portrait

    const engine::Vector2& Speed() const { return speed; }   // how fast the globe turns about the world's y and x axes

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnEnable() override;

protected:
    // How far the pointer has moved in a sixtieth of a second, in tens of pixels, with x reversed.
    engine::Vector2 TakeDrag();
    bool SwapsAxes() const;
    void DoSpeedLogic(engine::Vector2 dragSpeed, float seconds);
    void Turn(engine::Vector2 degrees) const;

private:
    engine::Vector2 speed{0, 0}, avgSpeed{0, 0}, lastPosition{0, 0};
    std::optional<int> pointer;   // the pointer that holds the globe
    bool dragging = false;        // true until the speed of the drag has been taken over
};

class SpinSphere final : public DragSpinner {
public:
    void OnCreate() override { rotationSpeed = 0.7f; }
    void OnFrame() override;
};

// The globe of events. It spins on real time, in degrees a second, and no faster than a limit.
class LTESpinSphere final : public DragSpinner {
public:
    float mobileModifier = 1;
    float maxSpeed = 360;   // below 0 there is no limit

    float GetRotationSpeed() const { return rotationSpeed * mobileModifier; }
    static engine::Vector2 LimitSpeed(engine::Vector2 fromSpeed, float limit);

    void OnFrame() override;

private:
    engine::Vector2 GetInputSpeed();
};

}   // namespace game
