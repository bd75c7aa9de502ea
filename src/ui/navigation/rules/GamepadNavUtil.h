#pragma once

#include "engine/base/Vector.h"
#include "ui/navigation/rules/GamepadConfig.h"

// The one place in which navigation reads the controller. These functions answer only while the player used the
// controller last.
namespace Tarn::Quill::Gamepad::GamepadNavUtil {

bool IsGamepadActive();

engine::Vector2 GetJoystickInput();   // the left stick, y upwards
engine::Vector2 GetRightStick();

// An action of two buttons is down when the second joins the first, and up when either goes.
bool GetJoystickButtonDown(Action action);
bool GetJoystickButtonUp(Action action);
bool GetJoystickButtonHeld(Action action);
bool GetJoystickButtonHeldForDuration(Action action, double minDuration);

// The verb of the tile action whose button was let go in this frame; -1 if there is none.
int ReadTriggerVerb();

}   // namespace Tarn::Quill::Gamepad::GamepadNavUtil
