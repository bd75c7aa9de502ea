#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

// Calls back for everything that any pointer does.
class PointerCallback final : public engine::Component,
                              public engine::PointerClickHandler,
                              public engine::PointerDownHandler,
                              public engine::PointerUpHandler {
public:
    using Callback = std::function<void(engine::PointerEvent&)>;
    Callback onPointerClick, onPointerDown, onPointerUp;

    void OnPointerClick(engine::PointerEvent& event) override { Call(onPointerClick, event); }
    void OnPointerDown(engine::PointerEvent& event) override { Call(onPointerDown, event); }
    void OnPointerUp(engine::PointerEvent& event) override { Call(onPointerUp, event); }

private:
    static void Call(Callback callback, engine::PointerEvent& event) {
        if (callback) callback(event);
    }
};

// Calls back for clicks of the left button or the first touch. The component needs no canvas.
class BaseButtonWorldSpace : public engine::Component,
                             public engine::PointerDownHandler,
                             public engine::PointerClickHandler {
public:
    std::function<void()> onButtonDown;

    void OnPointerDown(engine::PointerEvent&) override {}   // the press belongs to the button, not to its view
    void OnPointerClick(engine::PointerEvent& event) override;
};

}   // namespace game
