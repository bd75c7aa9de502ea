#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Adds ten great milestones as a figure of lines, from the first reptile on the left to the stars on the right. Each
// milestone shows its sign once the player has reached it, and keeps it through all reboots.
engine::SceneObject& AddMandala(engine::SceneObject& parent);

}   // namespace game
