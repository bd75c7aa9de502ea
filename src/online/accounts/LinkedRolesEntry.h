#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// Adds an entry that links the account to the community's chat, if that service is set up.
void AddLinkedRolesEntry(engine::SceneObject& list);

}   // namespace game
