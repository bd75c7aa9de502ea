#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// A button of the settings, by which testers go back to where the last lock level began.
void AddLockReset(engine::SceneObject& list);

}   // namespace game
