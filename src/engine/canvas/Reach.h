#pragma once

#include "engine/canvas/Button.h"

// Tells what a pointer could press now, for code that presses without a pointer. (Pointers.cpp)
namespace engine {

std::optional<Vector2> MiddleOf(const SceneObject& object);   // on the screen; none if nobody sees it
bool CanBePressed(const SceneObject& object);                 // the object is shown, on the screen, and not covered
std::vector<Control*> PressableControls();                    // of all scenes

}   // namespace engine
