#pragma once

#include "engine/canvas/Button.h"

// Tells what a pointer could press now, for code that presses without a pointer. (Pointers.cpp)
namespace engine {

std::optional<Vector2> MiddleOf(const SceneObject& object);   // on the screen; none if the object can't be seen
bool CanBePressed(const SceneObject& object);                 // the object is shown, on the screen, and not covered
std::vector<Control*> PressableControls();                    // the controls that can be pressed, in all scenes

}   // namespace engine
