/*
 * Turns pointer events into the state in which a control is shown. The handlers note whether the
 * pointer is over the control or holds it down, and RefreshState derives the state from these
 * flags and the locks, telling listeners only of real changes. A button raises its click apart
 * from that state.
 */
#include "engine/canvas/Button.h"

#include "engine/canvas/Canvas.h"

namespace engine {

bool Control::IsInteractable() const { return interactable && engine::IsInteractable(object()); }

void Control::SetInteractable(bool value) {
    interactable = value;
    RefreshState();
}

void Control::RefreshState() {
    // The order decides: a lock hides everything else, and a control that is held down stays
    // Pressed even when the pointer leaves it.
    State now = !IsInteractable() ? State::Disabled : isDown ? State::Pressed : isOver ? State::Hovered : State::Normal;
    if (std::exchange(state, now) != now) OnStateChanged.Raise(now);
}

void Control::OnPointerDown(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    isDown = true;
    RefreshState();
}

void Control::OnPointerUp(PointerEvent& event) {
    if (!event.IsPrimary()) return;
    isDown = false;
    RefreshState();
}

void Control::OnPointerEnter(PointerEvent&) {
    isOver = true;
    RefreshState();
}

void Control::OnPointerExit(PointerEvent&) {
    isOver = false;
    RefreshState();
}

void Control::OnEnable() { RefreshState(); }

// Without this, a control switched off under the pointer would come back as Hovered or Pressed.
// OnEnable then derives the state anew.
void Control::OnDisable() { isOver = isDown = false; }

void Button::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && IsActive() && IsInteractable()) OnClick.Raise();
}

}   // namespace engine
