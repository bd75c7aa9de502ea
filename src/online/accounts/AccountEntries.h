#pragma once

namespace engine {
class SceneObject;
}

// Small buttons on the HUD and in the settings that lead to the player's account.
namespace game {

// A button that is there while the save should have a copy elsewhere, or the sign-in has run out.
void AddBackupReminder(engine::SceneObject& row);

// The player's id at the backend, for support; a tap copies it.
void AddPlayerId(engine::SceneObject& list);

// An entry that links the account to the community's chat. None where that service isn't set up.
void AddLinkedRolesEntry(engine::SceneObject& list);

}   // namespace game
