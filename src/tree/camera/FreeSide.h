#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

// The camera looks at this thing. Returns the yaw nearest to its own at which plants, rocks and animals leave the thing
// in sight. It differs from the camera's by so many degrees at most.
float FreeSideOf(const engine::SceneObject& thing, float furthest);

}   // namespace game
