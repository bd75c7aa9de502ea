#pragma once

#include "engine/canvas/Canvas.h"

namespace game {

// Gives an object a canvas of its own, on which everything is as large as in the UI, whatever shape the window takes.
engine::Canvas& AddWindowCanvas(engine::SceneObject& object, int order = 0);

}   // namespace game
