/*
 * Lets the last pointer press of a frame decide between finger and mouse, and gives localization
 * the matching suffix, in which an active controller outranks both.
 */
#include "ui/navigation/rules/Hands.h"

#include "engine/input/Input.h"
#include "text/Localization.h"
#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;

namespace game {

using Tarn::Quill::Gamepad::GamepadNavUtil::IsGamepadActive;

static Lasting<bool> usesTouch = false;

void WatchHands() {
    for (const InputEvent& event : input().Events())
        if (event.kind == InputEvent::PointerDown) usesTouch = event.pointer >= 0;
    localization().SetHands(IsGamepadActive() ? "_pad" : usesTouch ? "_touch" : "");
}

bool UsesTouch() { return usesTouch; }

}   // namespace game
