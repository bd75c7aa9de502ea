#pragma once

#include "engine/scene/Routine.h"

namespace engine {
class Scene;
class SceneObject;
}   // namespace engine

namespace game {

// Adds a canvas above the UI and in its units, which takes presses while the UI's input is held. With it a cutscene can
// wait for a press while panels that wait for the UI's input stay away.
engine::SceneObject& AddCutsceneCanvas(engine::Scene& scene, std::string name, int above);

// Whether the player pressed Enter, the space bar, or a controller's OK or tap. These do what a press on the cutscene's
// button or a tap does.
bool WasConfirmedByKey();

}   // namespace game
