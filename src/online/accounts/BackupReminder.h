#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// A button that is there while the save should have a copy elsewhere, or the sign-in has run out.
void AddBackupReminder(engine::SceneObject& row);

}   // namespace game
