#include "engine/canvas/Toggle.h"

namespace engine {

void Toggle::SetOnSilently(bool on) {
    isOn = on;
    if (mark) mark->SetActive(on);
    moving.Cancel();
    PlaceKnob(on);
}

void Toggle::PlaceKnob(float way) {
    knobWay = way;
    if (knob) knob->SetAnchors({way, 0.5f}).SetPivot({way, 0.5f}).SetAnchoredPosition({0, 0});
}

void Toggle::SetOn(bool on) {
    if (isOn == on) return;
    SetOnSilently(on);
    OnChanged.Raise(on);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (!event.IsPrimary() || !IsInteractable()) return;
    float from = knobWay;
    SetOn(!isOn);
    float to = isOn;
    moving = DriveValue(*this, from, to, 0.15_s, [this](float way) { PlaceKnob(way); }).Ease(OutQuad).InRealTime();
}

}   // namespace engine
