/*
 * Lets testers bring about states of the online services by hand: an experiment group, an expired
 * or refused login, a new GUID, another server stage. The session tool builds on the expiry tool:
 * it stores a damaged refresh token, marks the access token as out of date and then has the
 * account check it. Both token tools stop with an answer to the tester when no refresh token is
 * held.
 */
#include "debug/rules/ServiceTools.h"

#include "core/DebugAnswer.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/net/Crypto.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/web/ServerMono.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"

using namespace engine;

namespace game {

static bool HasAccount() {
    bool has = !AccountTokens::Current().refreshToken.empty();
    if (!has) DebugAnswer::Miss("account that is signed in");
    return has;
}

void ServiceTools::SetExperiment(const std::string& group) {
    RemoteConfigManager::ApplyOverride(RemoteConfigManager::ONBOARD_MISSIONS, group);
    RemoteConfigManager::ApplyOverride(RemoteConfigManager::TUTORIAL, group);
}

void ServiceTools::CloudSaveForceTokenExpiry() {
    if (!HasAccount()) return;
    // Ten seconds in the past, so a comparison with the present finds the token expired already.
    PlayerPrefsUtil::SetInt("user_account_tokenExpiresInUnixTime", int(clocks().Utc().UnixSeconds()) - 10);
    PlayerPrefsUtil::Save();
    DebugAnswer::Say("[CloudSave] DEBUG: forced access token expiry.");
}

void ServiceTools::CloudSaveForceSessionExpired() {
    if (!HasAccount()) return;
    AccountTokens tokens = AccountTokens::Current();
    // The prefix spoils the token but keeps it non-empty, so that HasAccount() still passes inside
    // CloudSaveForceTokenExpiry() below.
    tokens.refreshToken.insert(0, "invalid-");
    AccountTokens::Store(std::move(tokens));
    CloudSaveForceTokenExpiry();
    UserAccount::CheckTokenExpired();
    DebugAnswer::Say("[CloudSave] DEBUG: corrupted refresh token, expecting rejection.");
}

void ServiceTools::ResetGuid() {
    DebugAnswer::Say("Resetting GUID");
    SaveSystem::save().customVars.Set("kGuid", NewGuid());
    SaveSystem::SaveGame();
}

void ServerDebugMenu::SwitchTo(Server::Endpoint::Mode stage) {
    UserAccount::SignOut();
    stage == Server::Endpoint::Mode::Dev ? Server::Endpoint::SetToDev() : Server::Endpoint::SetToProd();
    // Reads the mode back after the switch, so the stored value is the one in force.
    Json settings = Json::Object{{"endpointMode", int(Server::Endpoint::CurrentMode())}};
    PlayerPrefsUtil::SetString(ServerMono::SETTINGS_PREF_KEY, settings.ToString());
}

}   // namespace game
