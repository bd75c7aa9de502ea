#pragma once

#include "engine/canvas/Button.h"

namespace engine {

// A switch that is on or off; a click changes it.
class Toggle final : public Control, public PointerClickHandler {
public:
    Ref<SceneObject> mark;   // shown while the toggle is on
    Ref<CanvasRect> knob;    // stands at the left end of its parent while it is off, at the right end while it is on

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    void SetOnSilently(bool on);   // without telling anybody
    Event<bool> OnChanged;

    void OnPointerClick(PointerEvent& event) override;

private:
    void PlaceKnob(float way);

    bool isOn = false;
    float knobWay = 0;   // the knob's place, from 0 (left) to 1 (right)
    Tween moving;
};

}   // namespace engine
