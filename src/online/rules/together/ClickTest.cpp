/*
 * Runs the shared tapping goal over HTTP. BeginClickTestLiveOp() asks for the settings; when they
 * arrive, GotClickTestSettings() stores them, sets the totals and starts two routines. One polls
 * the global total, the other posts the player's taps in batches. Both work on ClickTest::taps,
 * which Click() fills in the meantime.
 */
#include "online/rules/together/ClickTest.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/system/Browser.h"
#include "online/rules/together/LiveSession.h"
#include "online/rules/web/ServerEndpoint.h"
#include "online/rules/web/ServerMono.h"

namespace game::Server {

using namespace engine;

namespace {

constexpr const char* PLAYER_CLICKS_KEY = "liveops_clicktest1_playerTotalClicks";

Lasting<RoutineHandle> polling, posting;

std::string Url(std::string_view query = "") {
    return Global::api_url().empty() ? "" : fmt::format("{}clicktest{}", Global::api_url(), query);
}

// The answer to a request, for a routine to wait for.
struct Awaited : HttpResponse {
    bool IsDone() const { return result != RequestResult::InProgress; }
};

std::shared_ptr<Awaited> Send(HttpRequest request) {
    auto awaited = std::make_shared<Awaited>();
    // The callback shares ownership of the answer, so it has somewhere to write even if the
    // waiting routine was stopped and let go of it.
    ServerMono::Send(std::move(request), NOBODY, [awaited](const HttpResponse& response) { *awaited = {response}; });
    return awaited;
}

void TakeTotal(std::string_view text) {
    std::optional<double> total = ReadTotal(text);
    if (!total) return;
    ClickTest::taps->totalGlobalClicks = *total;
    // The local total never falls in a poll: with 1050 here, an answer of 1000 leaves 1050, while
    // 1200 raises it to 1200. A text that can't be read changes neither total.
    ClickTest::taps->localTotalClicks = std::max(ClickTest::taps->localTotalClicks, *total);
}

Routine GetUpdatedGlobalClicks(double pollRate) {
    while (true) {
        if (ClickTest::pause) {
            LogInfo("Is paused, skip poll");
        } else {
            std::shared_ptr<Awaited> reply = Send({.url = Url()});
            co_await reply;
            // A 404 ends the polling for good; other failures are logged and tried again after
            // pollRate.
            if (reply->status == 404) co_return LogWarning("Server.ClickTest.GetUpdatedCount() 404");
            if (reply->result == RequestResult::Success) TakeTotal(reply->body);
            else LogWarning("[Live] The total can't be had: {}", reply->error);
        }
        // Tested after the poll, so a routine that isn't paused asks at least once even if canPoll
        // is false from the start. While paused the test is still made.
        if (!ClickTest::canPoll) co_return;
        co_await Duration::Seconds(pollRate);
    }
}

Routine PostBatchedClicks(std::string userId, double sendRate) {
    while (true) {
        co_await Duration::Seconds(sendRate);
        // The count is fixed before the request, as more taps can come in while it runs. If 12 are
        // sent and 5 follow, only the 12 are subtracted on success and the 5 go with the next
        // batch.
        int count = ClickTest::taps->batch.Count();
        if (count == 0) continue;
        // Stored before the request, so the player's own total is kept whether or not the server
        // takes the batch.
        PlayerPrefsUtil::SetInt(PLAYER_CLICKS_KEY, ClickTest::taps->playerTotalClicks);
        std::shared_ptr<Awaited> reply = Send({.method = "POST",
                                               .url = Url("?action=clicks&u=" + EscapeForUrl(userId, "+")),
                                               .headers = {{"Content-Type", "application/json"}},
                                               .body = fmt::format("{},{}", userId, count)});
        co_await reply;
        if (reply->result != RequestResult::Success) {
            LogWarning("[Live] {} taps weren't taken and go with the next: {}", count, reply->error);
            continue;
        }
        ClickTest::taps->batch.Subtract(count);
        LogInfo("sent update :) response: {}", FirstCharacters(reply->body, 80));
    }
}

void GotClickTestSettings(const std::string& userId, const ClickTest::ClickTestSettingsData& data) {
    *ClickTest::settings = data;
    ClickTest::taps->totalGlobalClicks = ClickTest::taps->localTotalClicks = data.totalClicks;
    // Routines of an earlier call are stopped first; otherwise two posters could send the same
    // batch twice.
    polling->Stop();
    posting->Stop();
    polling = StartRoutine(GetUpdatedGlobalClicks(data.pollRate));
    posting = StartRoutine(PostBatchedClicks(userId, data.clickBatchSendRate));
    // Raised last, so listeners find the settings and totals in place.
    ClickTest::gotClickTestSettingsCallbacks.Raise();
}

}   // namespace

ClickTest::ClickTestSettingsData ClickTest::ClickTestSettingsData::FromJson(const Json& json) {
    return {.clickBatchSendRate = HeldRate(json["clickBatchSendRate"].Number()),
            .pollRate = HeldRate(json["pollRate"].Number()),
            .totalClicks = json["totalClicks"].Number(),
            .clickGoal = json["clickGoal"].Number()};
}

void ClickTest::BeginClickTestLiveOp(std::string userId) {
    taps->playerTotalClicks = PlayerPrefsUtil::GetInt(PLAYER_CLICKS_KEY);
    // The user id is captured by copy, because the answer comes after this method has returned.
    auto begin = [userId](const std::optional<ClickTestSettingsData>& data) {
        if (data) GotClickTestSettings(userId, *data);
    };
    auto fail = [](RequestResult result, const std::string& text) {
        failedGetClickTestSettingsCallback.Raise(result, text);
    };
    Endpoint::StartGetRequest<ClickTestSettingsData>(
        {.url = Url("?action=settings&userid=" + EscapeForUrl(userId, "+"))}, {NOBODY, begin, fail});
}

}   // namespace game::Server
