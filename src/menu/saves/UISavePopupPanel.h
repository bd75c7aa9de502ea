#pragma once

namespace game {

// The list of the saves that lie in one place, each with the way to load it or to write over it.
namespace UISavePopupPanel {

enum class SaveType { LocalDevice, Crossplatform, PlatformCloud };

const char* TitleOf(SaveType type);
void Open(SaveType type);
void OpenBackups();   // the backups on this machine, for a player who wants to go back

}   // namespace UISavePopupPanel

// The account's copy beside the running game, the older copies, and the switch of the automatic upload.
namespace OpenCloudSaves {

void OpenCloudSaveMenu();

// --- For tests and tools

void DisableThisView();   // closes the panel
void DisableView();       // closes the panel of the account

}   // namespace OpenCloudSaves

}   // namespace game
