#include "online/rules/accounts/AccountHost.h"

#include "online/rules/accounts/CrossplatformSave.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/platform/GameServiceManager.h"
#include "online/rules/platform/GameStats.h"

namespace game {

void AccountHost::OnStart() {
    StartRoutine(UserAccount::LoadSavedAccountInfo());
    StartRoutine(CrossplatformSave::KeepSchedule());
    StartRoutine(GameServiceManager::Start());
}

void AccountHost::OnFrame() { UserAccount::RefreshIfDue(); }

void AccountHost::OnApplicationFocus(bool hasFocus) {
    GameStats::OnFocusChanged(hasFocus);
    // A window that has just opened gets the focus, too. The keyring hasn't answered by then, so whoever is signed in
    // would be reported as signed out.
    if (hasFocus && isAway) CrossplatformSave::TryAutoSaveUpload();
    isAway = !hasFocus;
}

}   // namespace game
