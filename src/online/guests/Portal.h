#pragma once

#include "engine/base/Vector.h"

namespace engine {
class SceneObject;
}

namespace game {

inline constexpr engine::Vector2 PORTAL_PLACE(81, 14.2f);   // in the main tree, below where life leaves the water

// The way to a friend's game, open while the variable "portal" is on. Beside it stands a desk. Whoever types the word
// on its stone there gets a secret achievement.
void AddPortal(engine::SceneObject& place);

}   // namespace game
