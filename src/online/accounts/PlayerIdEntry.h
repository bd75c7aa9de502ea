#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// The player's id at the backend, for support; a tap copies it.
void AddPlayerId(engine::SceneObject& list);

}   // namespace game
