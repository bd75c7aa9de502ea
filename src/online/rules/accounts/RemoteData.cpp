#include "online/rules/accounts/RemoteData.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Telemetry.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/backend/BackendLogin.h"

namespace game {

void RemoteData::DeleteAccount(Outcome outcome) {
    if (AccountTokens::Current().idToken.empty()) return outcome({});
    UserAccount::Delete({engine::NOBODY, [outcome] { outcome({}); }, outcome});
}

void RemoteData::DeleteAll(Outcome outcome) {
    if (Telemetry::Sink()) Telemetry::Sink()->ResetAnalyticsData();

    // If the player is deleted and the account isn't, the next try begins with the account: there is no player left to
    // log in as.
    static engine::Lasting<bool> isPlayerDeleted = false;
    auto goOn = [outcome](const EmptyResponse&) {
        isPlayerDeleted = true;
        PlayerPrefsUtil::DeleteKey("PlayerName");
        (*deleteAccount)(outcome);
    };
    if (isPlayerDeleted && !BackendLogin::instance()) return goOn({});
    BackendLogin::DeletePlayer(
        {engine::NOBODY, goOn, [outcome](const BackendError& error) { outcome(error.Message); }});
}

}   // namespace game
