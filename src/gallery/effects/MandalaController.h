#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Adds ten great milestones as a figure of lines, about six units across. Each milestone shows its sign once the player
// has reached it.
engine::SceneObject& AddMandala(engine::SceneObject& parent);

}   // namespace game
