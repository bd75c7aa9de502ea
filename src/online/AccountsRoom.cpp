// The player's account and its cloud saves, the save manager, and what a platform's own services would do.

#include "core/Room.h"
#include "core/Simulation.h"
#include "engine/scene/Scene.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "online/accounts/BackupReminder.h"
#include "online/accounts/UIAccountManager.h"
#include "online/rules/accounts/AccountHost.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/SaveBackupPrompt.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/platform/GameServiceManager.h"
#include "online/rules/platform/GameStats.h"
#include "save/DeleteSave.h"
#include "save/SaveSystem.h"
#include "tree/hud/Hud.h"

using namespace engine;

namespace game {

namespace {

// An empty token is what being signed out looks like here; there is no separate flag.
bool HasAccount() { return !AccountTokens::Current().idToken.empty(); }

// Starting over empties the preferences, which hold all of the sign-in but its secrets.
void ForgetCopies() {
    if (HasAccount()) UserAccount::SignOut();
    // Runs with or without an account, because the platform's copy doesn't depend on the sign-in.
    GameServiceManager::DeleteSave();
}

// The endpoint gets a function rather than a token, so each call reads the current one, even after
// a new sign-in. The handlers are connected on behalf of the run.
void OpenAccounts(const Mortal& run) {
    *Server::Endpoint::idToken = [] { return AccountTokens::Current().idToken; };
    UserAccount::OnSignInSuccess.Connect(&run, SaveBackupPrompt::EndSnooze);
    DeleteSave::OnDeleted.Connect(&run, ForgetCopies);
    SaveSystem::OnDeepBackup.Connect(&run, GameServiceManager::SaveGame);
    OnBadgeUnlocked.Connect(&run, [](const ItemInfo& badge) { GameStats::ExplorationBadgeEarned(badge.type); });
    world().Persistent().Add("| Accounts |").Add<AccountHost>();
}

// Reports the total number of reboots, not an increase by one.
void AfterReboot() { GameStats::SimulationRebooted(int64_t("stat_ascend"_item->owned())); }

void SignInFirst() {
    if (GameServiceManager::IsPresent()) UIAccountManager::Account();
}

void AddAccountsToHud(Hud& hud) {
    // The service has to be set up as well: without it the row gets no reminder at all.
    if (GameScene::IsMainSim() && AccountService::IsSetUp()) AddBackupReminder(*hud.views);
}

// Constructing this object registers the hooks, and the functions above are reached only through
// them or through the events that OpenAccounts connects.
const RegisterRoom accountsRoom("accounts", {.open = OpenAccounts,
                                             .afterReboot = AfterReboot,
                                             .addToHud = AddAccountsToHud,
                                             .firstFrame = SignInFirst,
                                             .addToSettings = UIAccountManager::AddToSettings});

}   // namespace

}   // namespace game
