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

// Comes before the first press that a cutscene takes anywhere on the screen. Waits until the player has stopped
// clicking on what was there before, or has had the time to see what is there now.
engine::Routine StopOfClicks();

}   // namespace game
