/*
 * Spins a globe by dragging. Each frame a sphere takes the drag, lets DoSpeedLogic make a speed of
 * it and turns by that speed, while the pointer events only mark which pointer holds the globe.
 * TakeDrag also moves lastPosition on, so it may be called just once a frame.
 */
#include "gallery/effects/DraggedSpheres.h"

#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Rotators.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

// The length of this frame in sixtieths of a second.
static float Sixtieths() { return FrameTime::Real() * 60; }

void DragSpinner::OnEnable() {
    pointer.reset();
    dragging = false;
    speed = {0, 0};
}

void DragSpinner::OnPointerDown(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    pointer = event.id;
    lastPosition = event.position;
    dragging = true;
    avgSpeed = {0, 0};
}

void DragSpinner::OnPointerUp(PointerEvent& event) {
    if (pointer == event.id) pointer.reset();
}

Vector2 DragSpinner::TakeDrag() {
    const PointerEvent* event = pointer ? pointers().Last(*pointer) : nullptr;
    // A frame of no length would divide by zero. lastPosition stays as it is then, so the movement
    // counts in the next frame.
    if (!event || Sixtieths() <= 0) return {0, 0};
    Vector2 moved = event->position - std::exchange(lastPosition, event->position);
    // 30 pixels in 2 sixtieths give 30 / 20 = 1.5.
    return Vector2(-moved.x, horizontal ? 0 : moved.y) / (10 * Sixtieths());
}

bool DragSpinner::SwapsAxes() const {
    return !horizontal && SwitchRotationOnPortaitMode && UIManager::Orientation() == GameOrientation::Portrait;
}

void DragSpinner::DoSpeedLogic(Vector2 dragSpeed, float seconds) {
    if (pointer) {
        speed = dragSpeed;
        avgSpeed = glm::mix(avgSpeed, speed, std::min(5 * seconds, 1.f));
        return;
    }
    // Only the first frame after the release takes the average, which a short stop just before
    // cannot bring to 0 at once.
    if (std::exchange(dragging, false)) speed = avgSpeed;
    speed *= 1 - std::clamp(lerpSpeed * seconds, 0.f, 1.f);
}

void DragSpinner::Turn(Vector2 degrees) const {
    if (degrees != Vector2(0)) TurnInWorld(object(), AboutAxis(X_AXIS, degrees.y) * AboutAxis(Y_AXIS, degrees.x));
}

void SpinSphere::OnFrame() {
    Vector2 drag = TakeDrag();
    DoSpeedLogic(SwapsAxes() ? Vector2(-drag.y, drag.x) : drag, FrameTime::Scaled());
    Turn(Speed() * rotationSpeed * Sixtieths());
}

Vector2 LTESpinSphere::LimitSpeed(Vector2 fromSpeed, float limit) {
    float length = glm::length(fromSpeed);
    // (300, 400) has the length 500, so a limit of 360 scales it by 0.72 to (216, 288).
    return length > limit ? fromSpeed * (limit / length) : fromSpeed;
}

Vector2 LTESpinSphere::GetInputSpeed() {
    Vector2 drag = TakeDrag();
    return SwapsAxes() ? Vector2(drag.y, drag.x) : drag;
}

void LTESpinSphere::OnFrame() {
    Vector2 wanted = GetInputSpeed() * GetRotationSpeed();
    // The speed is limited before it is averaged, so the spin after the release keeps the limit
    // too.
    DoSpeedLogic(maxSpeed >= 0 ? LimitSpeed(wanted, maxSpeed) : wanted, FrameTime::Real());
    Turn(Speed() * FrameTime::Real());
}

}   // namespace game
