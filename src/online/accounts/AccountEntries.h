#pragma once

namespace engine {
class SceneObject;
}

// The small ways into the room of accounts, on the HUD and in the settings.
namespace game {

// A button that comes when the game should have a copy elsewhere, or the sign-in has run out.
void AddBackupReminder(engine::SceneObject& row);

// The player's id at the backend, for support; a tap copies it.
void AddPlayerId(engine::SceneObject& list);

// Linking the account to the community's chat, where that service is set up.
void AddLinkedRolesEntry(engine::SceneObject& list);

}   // namespace game
