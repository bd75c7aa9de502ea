#pragma once

#include "engine/canvas/Button.h"

// What a pointer could do now, for those who press without one. (Pointers.cpp)
namespace engine {

std::optional<Vector2> MiddleOf(const SceneObject& object);   // on the screen; none if nobody sees it
bool CanBePressed(const SceneObject& object);                 // it is shown, on the screen, and not covered
std::vector<Control*> PressableControls();                    // of all scenes

}   // namespace engine
