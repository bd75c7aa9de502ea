#pragma once

#include "engine/base/Vector.h"

namespace engine {
class SceneObject;
}

namespace game {

// The names of all hidden objects and of the narrator's objects. Gardens put them in their places.
std::span<const std::string_view> AllSecrets();

// Puts a secret into a garden, with its figure, its answer to taps and its achievement. The object bears its name. It
// stands on `place` and looks along z; an animal is about one unit long, a building two.
//
//     AddSecret(garden, "mummy", {3.2f, 0, -1.5f}, 40);
engine::SceneObject& AddSecret(engine::SceneObject& garden, std::string_view name, engine::Vector3 place, float yaw = 0,
                               float scale = 1);

}   // namespace game
