#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// An entry that links the account to the community's chat. None where that service isn't set up.
void AddLinkedRolesEntry(engine::SceneObject& list);

}   // namespace game
