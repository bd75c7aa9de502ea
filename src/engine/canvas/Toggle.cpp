#include "engine/canvas/Toggle.h"

namespace engine {

void Toggle::SetOnSilently(bool on) {
    isOn = on;
    if (mark) mark->SetActive(on);
}

void Toggle::SetOn(bool on) {
    if (isOn == on) return;
    SetOnSilently(on);
    OnChanged.Raise(on);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && IsInteractable()) SetOn(!isOn);
}

}   // namespace engine
