#pragma once

#include "online/rules/backend/BackendTypes.h"

namespace game {

class BigNumber;

// The guarded way to the backend. It refuses requests, at once, while nobody is logged in or the player is idle. When
// the session has expired, it logs in again and repeats the request once.
class BackendGateway {
public:
    static constexpr engine::Duration IdleCutoff = engine::Duration::Seconds(15 * 60);
    static constexpr int AUTH_FAIL_MAX = 3;

    // All operations are called alike: BackendGateway::AddFriend({.FriendId = id}, {this, onSuccess, onError});
    template <class Request>
    struct Operation {
        void operator()(Request request, AnswerTo<Request> answer = {}, bool sendIfIdle = false) const;
    };

    static constexpr Operation<GetTimeRequest> GetTime{};
    static constexpr Operation<GetTitleDataRequest> GetTitleData{};
    static constexpr Operation<GetTitleNewsRequest> GetTitleNews{};

    static constexpr Operation<GetPlayerProfileRequest> GetPlayerProfileUsingAccountId{};
    static constexpr Operation<UpdateUserTitleDisplayNameRequest> UpdateUserTitleDisplayName{};
    static constexpr Operation<UpdateAvatarUrlRequest> UpdateAvatarUrl{};
    static constexpr Operation<GetUserDataRequest> GetUserData{};
    static constexpr Operation<UpdateUserDataRequest> UpdateUserData{};
    static constexpr Operation<DeviceInfoRequest> ReportDeviceInfo{};

    static constexpr Operation<GetFriendsListRequest> GetFriendsList{};
    static constexpr Operation<AddFriendRequest> AddFriend{};
    static constexpr Operation<RemoveFriendRequest> RemoveFriend{};
    static constexpr Operation<SetFriendTagsRequest> SetFriendTags{};

    static constexpr Operation<GetPlayerStatisticsRequest> GetPlayerStatistics{};
    static constexpr Operation<UpdatePlayerStatisticsRequest> UpdatePlayerStatistics{};
    static constexpr Operation<GetLeaderboardRequest> GetLeaderboardLegacy{};
    static constexpr Operation<GetFriendLeaderboardRequest> GetFriendLeaderboardLegacy{};
    static constexpr Operation<GetLeaderboardAroundPlayerRequest> GetLeaderboardAroundPlayerLegacy{};

    static constexpr Operation<GetEntityLeaderboardRequest> GetLeaderboard{};
    static constexpr Operation<GetLeaderboardAroundEntityRequest> GetLeaderboardAroundPlayer{};
    static constexpr Operation<GetFriendLeaderboardForEntityRequest> GetFriendLeaderboard{};

    // --- The player's level, and the end of the Beyond. SimLevel.h reads the answers.

    static void UpdatePlayerSimLevelStatistic(const BigNumber& simulationXP, int currentLevel,
                                              Answer<EmptyResponse> answer = {}, bool sendIfIdle = false);
    static void GetPlayerSimLevelStatistic(std::string playerId, Answer<GetStatisticsResponse> answer);
    static void UpdateBeyondCompleteStat(Answer<EmptyResponse> answer = {});
    static void GetBeyondCompleteLeaderboard(Answer<GetEntityLeaderboardResponse> answer);
    static void HasBeyondCompleteEntry(std::string playerId, Answer<bool> answer);

    // --- The guards

    static bool IsClientLoggedIn();
    static void ForgetAllCredentials();
    static void OnAuthenticationRecovered();

    static void UpdateLastActiveTime();   // called at every press of the player
    static bool CheckPlayerIsIdle();

    // --- For tests and tools

    static void DeletePlayerStatisticFromLeaderboard(std::string statisticName, Answer<EmptyResponse> answer = {});
    static void PrintCalls();   // logs how many requests of each kind were sent
};

}   // namespace game
