#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointers.h"

namespace engine {

// Something that the player can use. A control knows whether the player can use it at the moment, and in which state it
// is shown.
class Control : public Component,
                public PointerDownHandler,
                public PointerUpHandler,
                public PointerEnterHandler,
                public PointerExitHandler {
public:
    enum class State { Normal, Hovered, Pressed, Disabled };

    bool IsInteractable() const;   // depends on its own switch and the canvas groups above
    void SetInteractable(bool interactable);

    // A click belongs to what was there when the hand began to click. For whatever takes something rare, or comes up
    // below the mouse: a hand that goes on clicking since it met something else has to pause or move first.
    bool ignoresStrayClicks = false;

    State GetState() const { return state; }
    Event<State> OnStateChanged;
    void RefreshState();   // called by canvas groups that lock or unlock the control

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    State state = State::Normal;
    bool interactable = true, isOver = false, isDown = false;
};

// Does something when it is clicked with the left button or the first touch.
class Button final : public Control, public PointerClickHandler {
public:
    Event<> OnClick;

    void OnPointerClick(PointerEvent& event) override;
};

}   // namespace engine
