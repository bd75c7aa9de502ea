#include "ads/rules/RemoteData.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Telemetry.h"
#include "online/rules/backend/BackendLogin.h"

namespace game {

void RemoteData::DeleteAll(Outcome outcome) {
    if (Telemetry::Sink()) Telemetry::Sink()->ResetAnalyticsData();

    // If only the deletion of the account has failed, the next try would find no player to log in as.
    static engine::Lasting<bool> isPlayerDeleted = false;
    auto goOn = [outcome](const EmptyResponse&) {
        isPlayerDeleted = true;
        PlayerPrefsUtil::DeleteKey("PlayerName");
        if (*deleteAccount) (*deleteAccount)(outcome);
        else outcome({});
    };
    if (isPlayerDeleted && !BackendLogin::instance()) return goOn({});
    BackendLogin::DeletePlayer(
        {engine::NOBODY, goOn, [outcome](const BackendError& error) { outcome(error.Message); }});
}

}   // namespace game
