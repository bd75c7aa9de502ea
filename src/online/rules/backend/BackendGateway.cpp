#include "online/rules/backend/BackendGateway.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "online/rules/backend/BackendClient.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/backend/SimLevel.h"

namespace game {

using namespace engine;
using GatewayError = BackendError::ErrorType;

namespace {

struct Guards {
    int authenticatedFailures = 0;         // since the last login
    std::optional<TimePoint> lastActive;   // none until CheckPlayerIsIdle first asks
    OrderedMap<std::string, int> requestCounts;
};
Lasting<Guards> guards;

BackendError Refusal(GatewayError type, std::string message) {
    return {BackendErrorCode::Unknown, std::move(message), type};
}

std::optional<BackendError> Admit(const std::string& requestName, bool sendIfIdle) {
    std::optional<BackendError> refusal;
    if (!BackendClient::IsLoggedIn()) refusal = Refusal(GatewayError::NotLoggedIn, "Client is not logged in");
    else if (guards->authenticatedFailures > BackendGateway::AUTH_FAIL_MAX)
        refusal = Refusal(GatewayError::ExceededAuthFails, "Too Many Auth Fails");
    else if (!sendIfIdle && BackendGateway::CheckPlayerIsIdle())
        refusal = Refusal(GatewayError::PlayerInactive, "Player is Idle");

    if (refusal) LogInfo("[Backend] {} is not sent: {}", requestName, refusal->Message);
    else ++guards->requestCounts[requestName];
    return refusal;
}

// Logs in again if the session was lost. `retry` then sends the request once more, and calls its argument if that
// fails, too.
using OnError = std::function<void(const BackendError&)>;
void Recover(const BackendError& error, std::function<void(OnError)> retry, OnError report) {
    if (error.Error != BackendErrorCode::InvalidSessionTicket && error.Error != BackendErrorCode::NotAuthenticated) {
        error.Log("[Backend] A request failed: ");
        return report(error);
    }
    LogWarning("[Backend] The session has expired; logging in again");
    OnError giveUp = [report = std::move(report)](BackendError last) {
        last.Type = GatewayError::NotAuthenticated;
        last.Log("[Backend] A request failed without a session: ");
        // Only a login opens the gateway again.
        if (++guards->authenticatedFailures > BackendGateway::AUTH_FAIL_MAX) BackendLogin::RecoverAuthentication();
        report(last);
    };
    BackendLogin::ReAuthenticateSession([=](const LoginResult&) { retry(giveUp); }, [=] { giveUp(error); });
}

// The requests for entity statistics pass only this guard.
template <class Result>
bool HasEntitySession(const Answer<Result>& answer) {
    if (BackendClient::IsLoggedIn()) return true;
    answer.Fail(Refusal(GatewayError::NotAuthenticated, "Entity not logged in"));
    return false;
}

template <class Result>
Answer<Result> Logging(std::string complaint, const Answer<Result>& answer) {
    return {answer.owner, answer.onSuccess, [=](const BackendError& error) {
                error.Log(complaint);
                answer.Fail(error);
            }};
}

}   // namespace

template <class Request>
void BackendGateway::Operation<Request>::operator()(Request request, AnswerTo<Request> answer, bool sendIfIdle) const {
    if (auto refusal = Admit(TypeName<Request>(), sendIfIdle)) return answer.Fail(*refusal);
    auto send = [request, answer](OnError onError) {
        BackendClient::Send(request,
                            {NOBODY, [answer](const auto& result) { answer.Succeed(result); }, std::move(onError)});
    };
    send([send, answer](const BackendError& error) {
        Recover(error, send, std::bind_front(&AnswerTo<Request>::Fail, answer));
    });
}

template struct BackendGateway::Operation<GetTimeRequest>;
template struct BackendGateway::Operation<GetTitleDataRequest>;
template struct BackendGateway::Operation<GetTitleNewsRequest>;
template struct BackendGateway::Operation<GetPlayerProfileRequest>;
template struct BackendGateway::Operation<UpdateUserTitleDisplayNameRequest>;
template struct BackendGateway::Operation<UpdateAvatarUrlRequest>;
template struct BackendGateway::Operation<GetUserDataRequest>;
template struct BackendGateway::Operation<UpdateUserDataRequest>;
template struct BackendGateway::Operation<DeviceInfoRequest>;
template struct BackendGateway::Operation<GetFriendsListRequest>;
template struct BackendGateway::Operation<AddFriendRequest>;
template struct BackendGateway::Operation<RemoveFriendRequest>;
template struct BackendGateway::Operation<SetFriendTagsRequest>;
template struct BackendGateway::Operation<GetPlayerStatisticsRequest>;
template struct BackendGateway::Operation<UpdatePlayerStatisticsRequest>;
template struct BackendGateway::Operation<GetLeaderboardRequest>;
template struct BackendGateway::Operation<GetFriendLeaderboardRequest>;
template struct BackendGateway::Operation<GetLeaderboardAroundPlayerRequest>;
template struct BackendGateway::Operation<GetEntityLeaderboardRequest>;
template struct BackendGateway::Operation<GetLeaderboardAroundEntityRequest>;
template struct BackendGateway::Operation<GetFriendLeaderboardForEntityRequest>;

void BackendGateway::UpdatePlayerSimLevelStatistic(const BigNumber& simulationXP, int currentLevel,
                                                   Answer<EmptyResponse> answer, bool sendIfIdle) {
    if (!HasEntitySession(answer)) return;
    if (!sendIfIdle && CheckPlayerIsIdle()) return answer.Fail(Refusal(GatewayError::PlayerInactive, "Player is idle"));
    BackendClient::Send(UpdateStatisticsRequest{.Statistics = {SimLevel::OwnStatistic(simulationXP, currentLevel)}},
                        Logging("~~~~~~ Stat update failed!: ", answer));
}

void BackendGateway::GetPlayerSimLevelStatistic(std::string playerId, Answer<GetStatisticsResponse> answer) {
    if (!HasEntitySession(answer)) return;
    // No error: the player's card does without the level.
    auto failed = [playerId, answer](const BackendError& error) {
        LogWarning("GetPlayerSimLevelStatistic FAILED for player ID: {}. Error: {}",
                   playerId.empty() ? "current user" : playerId, error.Message);
        answer.Fail(error);
    };
    BackendClient::Send(GetStatisticsRequest{playerId, {SimLevel::GetGlobalLeaderboardStat()}},
                        {answer.owner, answer.onSuccess, failed});
}

void BackendGateway::UpdateBeyondCompleteStat(Answer<EmptyResponse> answer) {
    if (!HasEntitySession(answer)) return;
    auto post = [answer](const GetTimeResult& now) {
        EntityStatistic stamp{SimLevel::BEYOND_COMPLETE_STAT, {std::to_string(int64_t(now.Time.UnixSeconds()))}, ""};
        BackendClient::Send(UpdateStatisticsRequest{.Statistics = {stamp}},
                            Logging("[BeyondComplete] Stat update failed: ", answer));
    };
    GetTime({}, {NOBODY, post, Logging("[BeyondComplete] Failed to get server time: ", answer).onError});
}

void BackendGateway::GetBeyondCompleteLeaderboard(Answer<GetEntityLeaderboardResponse> answer) {
    GetLeaderboardAroundPlayer({.LeaderboardName = SimLevel::BEYOND_COMPLETE_LEADERBOARD, .MaxSurroundingEntries = 1},
                               std::move(answer));
}

void BackendGateway::HasBeyondCompleteEntry(std::string playerId, Answer<bool> answer) {
    auto tell = [answer](const GetEntityLeaderboardResponse& board) { answer.Succeed(!board.Rankings.empty()); };
    BackendClient::Send(GetLeaderboardForEntitiesRequest{SimLevel::BEYOND_COMPLETE_LEADERBOARD, {std::move(playerId)}},
                        {answer.owner, tell, answer.onError});
}

void BackendGateway::DeletePlayerStatisticFromLeaderboard(std::string statisticName, Answer<EmptyResponse> answer) {
    if (!HasEntitySession(answer)) return;
    BackendClient::Send(DeleteStatisticsRequest{.StatisticNames = {statisticName}},
                        Logging(fmt::format("Failed to delete statistic {}: ", statisticName), answer));
}

bool BackendGateway::IsClientLoggedIn() { return BackendClient::IsLoggedIn(); }
void BackendGateway::ForgetAllCredentials() { BackendClient::ForgetAllCredentials(); }
void BackendGateway::OnAuthenticationRecovered() { guards->authenticatedFailures = 0; }
void BackendGateway::UpdateLastActiveTime() { guards->lastActive = clocks().Utc(); }

bool BackendGateway::CheckPlayerIsIdle() {
    if (!guards->lastActive) UpdateLastActiveTime();
    return clocks().Utc() - *guards->lastActive > IdleCutoff;
}

void BackendGateway::PrintCalls() {
    std::string report = "Backend Call Numbers:\n";
    for (const auto& [name, count] : guards->requestCounts) report += fmt::format("{} calls to {}\n", count, name);
    LogInfo("{}", report);
}

}   // namespace game
