#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Ten great milestones as a figure of lines, about six units across. Each shows its sign once it is reached.
engine::SceneObject& AddMandala(engine::SceneObject& parent);

}   // namespace game
