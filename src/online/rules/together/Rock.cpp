#include "online/rules/together/Rock.h"

#include "core/PlayerPrefsUtil.h"
#include "online/rules/together/LiveSession.h"
#include "online/rules/web/ServerEndpoint.h"

namespace game::Server {

using namespace engine;

namespace {

constexpr const char* ROCK_CLICKS_KEY = "liveops_rock1_playerTotalClicks";

Lasting<std::shared_ptr<LiveSession>> session;
Lasting<Interval> ping, sending;

std::string UserId() {
    if (!PlayerPrefsUtil::HasKey("serverUserId"))
        PlayerPrefsUtil::SetString("serverUserId", fmt::format("{}", clocks().Utc().UnixSeconds()));
    return PlayerPrefsUtil::GetString("serverUserId");
}

void HearTotal(std::string_view text) {
    if (std::optional<double> total = ReadTotal(text)) Rock::taps->totalGlobalClicks = *total;
    else LogWarning("Couldn't parse data: {}", FirstCharacters(text, 80));
}

void HearSettings(std::string_view text) {
    std::optional<Json> json = Json::Parse(text);
    if (!json) throw JsonError("it is no JSON");
    double pollRate = (*json)["pollRate"].Number();
    Rock::RockSettingsData settings{.clickBatchSendRate = HeldRate((*json)["clickBatchSendRate"].Number()),
                                    .pollRate = pollRate == 0 ? 0 : HeldRate(pollRate),
                                    .totalClicks = (*json)["totalClicks"].Number(),
                                    .clickGoal = (*json)["clickGoal"].Number(),
                                    .maxClicksPerSecond = (*json)["maxClicksPerSecond"].Number()};
    *Rock::settings = settings;
    Rock::taps->totalGlobalClicks = Rock::taps->localTotalClicks = settings.totalClicks;
    Rock::gotRockSettingsCallbacks.Raise();
}

LiveSession& Session() {
    if (*session) return **session;
    LiveSession& made = *(*session = std::make_shared<LiveSession>());
    made.On("_clicks", HearTotal);
    made.On("_getsettings", HearSettings);
    made.OnError.Connect([](const std::string& message) {
        LogError("OnError() e.Message: {}", message);
        Rock::failedGetRockSettingsCallback.Raise();
    });
    return made;
}

}   // namespace

void Rock::Connect() {
    if (Global::websocket_url().empty()) return;
    LogInfo("Server.Rock.Connect()");
    taps->playerTotalClicks = PlayerPrefsUtil::GetInt(ROCK_CLICKS_KEY);
    Session().Connect(Global::websocket_url(),
                      Json(Json::Object{{"action", "getsettings"}, {"userId", UserId()}}).ToString());
}

void Rock::Disconnect() { Session().Disconnect(); }
bool Rock::isConnected() { return Session().IsAlive(); }

void Rock::Update(double seconds) {
    if (!*settings) return;
    const RockSettingsData& rates = **settings;
    if (rates.pollRate > 0 && ping->IsOver(seconds, rates.pollRate)) Session().Send("ping");

    if (taps->batch.Count() == 0) return;
    bool isFull = taps->batch.Count() >= rates.maxClicksPerSecond * rates.clickBatchSendRate;
    if (!sending->IsOver(seconds, rates.clickBatchSendRate) && !isFull) return;
    sending = Interval();
    Session().Send(
        Json(Json::Object{{"action", "clicks"}, {"userId", UserId()}, {"clicks", taps->batch.Take()}}).ToString());
    PlayerPrefsUtil::SetInt(ROCK_CLICKS_KEY, taps->playerTotalClicks);
}

}   // namespace game::Server
