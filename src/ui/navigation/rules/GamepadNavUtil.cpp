/*
 * Answers questions about sticks and actions from the current state of the pad, and gives zero or
 * false while another device is in use. An action's buttons form a chord, so a question about an
 * action weighs all of them. The trigger functions pack the releases of the tile actions into
 * bits.
 */
#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;

namespace Tarn::Quill::Gamepad::GamepadNavUtil {

namespace {

Vector2 Stick(ControllerAxis x, ControllerAxis y) {
    return IsGamepadActive() ? Vector2(input().Axis(x), input().Axis(y)) : Vector2(0);
}

// Whether one of the action's buttons has changed in this way, and all of them are held or were until now.
bool Happened(Action action, bool (Pad::*did)(PadButton) const) {
    const Pad& now = pad();
    if (!now.HasChanged() || !IsGamepadActive()) return false;
    const std::vector<PadButton>& buttons = GamepadConfig::Get().ButtonsOf(action);
    // With A and B bound, letting go of A while B is down counts as up. When B follows in a later
    // frame, A is neither down nor just released, so the chord doesn't count twice. Without
    // buttons, any_of gives false.
    return std::ranges::any_of(buttons, [&](PadButton button) { return (now.*did)(button); }) &&
           std::ranges::all_of(buttons,
                               [&](PadButton button) { return now.IsDown(button) || now.WasReleased(button); });
}

}   // namespace

bool IsGamepadActive() { return IsGamepadAlwaysActive || pad().WasUsedLast(); }

Vector2 GetJoystickInput() { return Stick(ControllerAxis::LeftX, ControllerAxis::LeftY); }
Vector2 GetRightStick() { return Stick(ControllerAxis::RightX, ControllerAxis::RightY); }

bool GetJoystickButtonDown(Action action) { return Happened(action, &Pad::WasPressed); }
bool GetJoystickButtonUp(Action action) { return Happened(action, &Pad::WasReleased); }
bool GetJoystickButtonHeld(Action action) { return GetJoystickButtonHeldForDuration(action, 0); }

bool GetJoystickButtonHeldForDuration(Action action, double minDuration) {
    const std::vector<PadButton>& buttons = GamepadConfig::Get().ButtonsOf(action);
    // The empty test is needed because all_of is true for an empty list.
    return IsGamepadActive() && !buttons.empty() && std::ranges::all_of(buttons, [&](PadButton button) {
               return pad().IsDown(button) && pad().HeldFor(button) >= minDuration;
           });
}

int ReadTriggerMask() {
    int mask = 0;
    for (size_t verb = 0; verb < TILE_ACTIONS.size(); ++verb)
        mask |= int(GetJoystickButtonUp(TILE_ACTIONS[verb])) << verb;
    return mask;
}

int ReadTriggerVerb() {
    int mask = ReadTriggerMask();
    // If verbs 1 and 3 were let go, the mask is 2 + 8 = 10, and its lowest set bit gives 1.
    return mask == 0 ? -1 : std::countr_zero(unsigned(mask));
}

}   // namespace Tarn::Quill::Gamepad::GamepadNavUtil
