#pragma once

// What a controller's buttons do, by the names of `Action`, for tools that keep bindings as text. The last two
// actions of each group have no button of their own today.

namespace GamepadActions {

inline constexpr const char *Button_ActivateTile1 = "ActivateTile", *Button_ActivateTile2 = "ActivateTile2",
                            *Button_ActivateTile3 = "ActivateTile3", *Button_SelectTile = "SelectJumpTo",
                            *Button_NavLeft = "NavLeft", *Button_NavRight = "NavRight", *Button_NavUp = "NavUp",
                            *Button_NavDown = "NavDown", *Button_DPadLeft = "DPadLeft", *Button_DPadRight = "DPadRight";

}   // namespace GamepadActions

namespace Tarn::Quill::Gamepad {

inline constexpr const char *Button_OK = "JoyOK", *Button_Cancel = "JoyCancel",
                            *Button_ClickBackground = "ClickBackground", *Button_GardenBGTapAlt = "GardenBGTapAlt",
                            *Button_SwitchToZorivezivTree = "SwitchToZorivezivTree",
                            *Button_ToggleSidePanel = "ToggleSidePanel", *Button_ToggleInfoPanel = "ToggleInfoPanel",
                            *Button_CycleGardens = "CycleGardens", *Button_ReverseCycleGardens = "ReverseCycleGardens",
                            *Button_NextGardenElement = "NextGardenDino", *Button_PrevGardenElement = "PrevGardenDino",
                            *Button_GardenDinoCancel = "GardenDinoCancel", *Button_CameraButton = "CameraMode",
                            *Button_StartButton = "StartButton", *Button_DemoReset0 = "Demo_ResetGame_0",
                            *Button_DemoReset1 = "Demo_ResetGame_1";

// The axes of the left and the right stick.
inline constexpr const char *Axis_JoyX = "JoyXAxis", *Axis_JoyY = "JoyYAxis", *Axis_RX = "RSX", *Axis_RY = "RSY";

}   // namespace Tarn::Quill::Gamepad
