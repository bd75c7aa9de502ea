#include "online/rules/together/ServerVoteEvent.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/net/Json.h"

namespace game {

using namespace engine;

namespace {

std::string Message(const char* action, const Json::Object& more = {}) {
    Json::Object members = {{"event", "vote1"}, {"action", action}};
    members.insert(members.end(), more.begin(), more.end());
    return Json(members).ToString();
}

}   // namespace

std::string ServerVoteEvent::Url() {
    const std::string& host = Setting("live_vote_host");
    if (host.empty()) return "";
    return fmt::format("{}{}{}", host.find("://") == host.npos ? "wss://" : "", host,
                       Constants::IsProduction() ? "/prod/" : "/dev");
}

void ServerVoteEvent::OnCreate() {
    session.On("_v", [this](std::string_view text) { HearVotes(text); });
    session.On("_settings", [this](std::string_view text) { HearSettings(text); });
    session.OnError.Connect(this, [this](const std::string& message) {
        LogWarning("ServerVoteEvent.OnError() e.Message: {}", message);
        onWebsocketError.Raise(message);
    });
}

void ServerVoteEvent::OnEnable() { session.Connect(Url(), Message("getsettings")); }

void ServerVoteEvent::HearSettings(std::string_view text) {
    std::optional<Json> parsed = Json::Parse(text);
    if (!parsed) throw JsonError("it is no JSON");
    const Json& json = *parsed;
    settings = Settings{.isActive = json["isActive"].Bool(),
                        .pollRate = HeldRate(json["pollRate"].Number()),
                        .batchVoteSendRate = HeldRate(json["batchVoteSendRate"].Number()),
                        .maxBatchedVotes = json["maxBatchedVotes"].Number(),
                        .endDate = TimePoint::UnixSeconds(json["endDate"].Number()),
                        .matchName = json["matchName"].Text(),
                        .candidates = {json["candidate1"].Text(), json["candidate2"].Text()},
                        .votes = {json["votes1"].Number(), json["votes2"].Number()}};
    posting = {};
    polling = {settings->pollRate};   // the first totals are asked for at once
    PlayerPrefsUtil::SetString(MATCH_NAME_KEY, settings->matchName);
    onGotVoteSettings.Raise();
}

void ServerVoteEvent::HearVotes(std::string_view text) {
    if (!settings) return;
    std::vector<std::string> parts = Split(text, ',');
    parts.resize(2);
    for (size_t candidate : {0, 1}) {
        std::optional<double> total = ReadTotal(parts[candidate]);
        if (!total) LogWarning("Couldn't parse votes[{}] data: {}", candidate, FirstCharacters(text, 80));
        settings->votes[candidate] = total.value_or(0);
    }
    onGotVotes.Raise();
}

bool ServerVoteEvent::IsMatchActive() const { return settings && settings->endDate > clocks().Utc(); }

double ServerVoteEvent::Votes(size_t candidate) const {
    return (settings ? settings->votes.at(candidate) : 0) + batches.at(candidate).Count();
}

void ServerVoteEvent::OnFixedStep() {
    if (!settings || !isConnected()) return;
    if (settings->isActive && polling.IsOver(Clocks::FIXED_STEP, settings->pollRate)) session.Send(Message("getvotes"));
    if (posting.IsOver(Clocks::FIXED_STEP, settings->batchVoteSendRate)) PostBatchedClicks();
}

void ServerVoteEvent::PostBatchedClicks() {
    if (batches[0].Count() == 0 && batches[1].Count() == 0) return;
    double most = settings->maxBatchedVotes;
    session.Send(Message("vote", {{"v1", batches[0].Take(most)}, {"v2", batches[1].Take(most)}}));
}

}   // namespace game
