#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/Vector.h"
#include "ui/navigation/rules/GamepadConfig.h"

// The one place in which navigation reads the controller. These functions answer only while the player used the
// controller last.
namespace Tarn::Quill::Gamepad::GamepadNavUtil {

bool IsGamepadActive();
inline engine::Lasting<bool> IsGamepadAlwaysActive = false;   // for developers: as if a controller were in use

engine::Vector2 GetJoystickInput();   // the left stick, y upwards
engine::Vector2 GetRightStick();

// An action of two buttons is down when the second joins the first, and up when either goes.
bool GetJoystickButtonDown(Action action);
bool GetJoystickButtonUp(Action action);
bool GetJoystickButtonHeld(Action action);
bool GetJoystickButtonHeldForDuration(Action action, double minDuration);

// The tile actions whose buttons were let go in this frame: a bit for each verb, and the first verb or -1.
int ReadTriggerMask();
int ReadTriggerVerb();

// --- Called by nobody today

inline bool WithinEpsilon(float value, float match, float tolerance) { return std::abs(value - match) <= tolerance; }

}   // namespace Tarn::Quill::Gamepad::GamepadNavUtil
