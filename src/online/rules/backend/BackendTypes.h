// What is asked of the backend and what it answers. Each request names its result.
#pragma once

#include "engine/base/Owner.h"
#include "engine/base/Time.h"

namespace game {

enum class BackendErrorCode : int {
    Unknown = 1,
    ConnectionError = 2,
    InvalidParams = 1000,
    AccountNotFound = 1001,
    UnknownError = 1039,
    NameNotAvailable = 1058,
    NotAuthenticated = 1074,
    InvalidSessionTicket = 1100,
    UsersAlreadyFriends = 1183,
};

struct BackendError {
    enum class ErrorType { NotLoggedIn, NotAuthenticated, PlayerInactive, ExceededAuthFails, Other };

    BackendErrorCode Error = BackendErrorCode::Unknown;
    std::string Message;
    ErrorType Type = ErrorType::Other;

    std::string_view CodeName() const;
    std::string GenerateErrorReport() const;   // "AccountNotFound: User not found"
    // Logs the report after this text: as an error, unless it is what normal play brings about.
    void Log(std::string_view before = "") const;
};

// Where the answer to a request goes. Either onSuccess or onError is called, once, on the main thread, unless the owner
// has gone:
//
//     BackendGateway::GetTime({}, {this, [this](const GetTimeResult& result) { ... }, [](const BackendError&) { ...
//     }});
template <class Result>
struct Answer {
    engine::Owner owner = {};
    std::function<void(const Result&)> onSuccess = {};
    std::function<void(const BackendError&)> onError = {};

    void Succeed(const Result& result) const {
        if (onSuccess && !owner.IsGone()) onSuccess(result);
    }
    void Fail(const BackendError& error) const {
        if (onError && !owner.IsGone()) onError(error);
    }
};
template <class Request>
using AnswerTo = Answer<typename Request::Result>;

struct EmptyResponse {};
struct Command {
    using Result = EmptyResponse;
};
using TextsByKey = std::map<std::string, std::string, std::less<>>;

// --- Players

struct StatisticValue {
    std::string StatisticName;
    int Value = 0;
    int Version = 0;   // grows each time the statistic starts over
};

struct PlayerProfile {
    std::string PlayerId, DisplayName, AvatarUrl;
    engine::TimePoint Created, LastLogin;
    std::vector<StatisticValue> Statistics;   // on boards only friends have them, unless ShowStatistics is set
    std::string City = {};                    // the home service knows none
};

struct LoginResult {
    std::string PlayerId;
    bool NewlyCreated = false;
    PlayerProfile Profile;
};
struct LoginWithCustomIdRequest {
    using Result = LoginResult;
    std::string CustomId;
    bool CreateAccount = false;
};
struct LoginWithDeviceIdRequest {
    using Result = LoginResult;
    std::string DeviceId;
    bool CreateAccount = false;
};
struct LinkCustomIdRequest : Command {
    std::string CustomId;   // another player who had this id loses it
};
struct UnlinkStoreAccountRequest : Command {};
struct DeletePlayerRequest : Command {};
struct PushRegistrationRequest : Command {
    std::string DeviceToken;
    bool SendPushNotificationConfirmation = false;
    std::string ConfirmationMessage = "Push notifications registered successfully";
};
struct DeviceInfoRequest : Command {
    TextsByKey Info;
};

struct GetPlayerProfileResult {
    PlayerProfile Profile;
};
struct GetPlayerProfileRequest {
    using Result = GetPlayerProfileResult;
    std::string PlayerId;   // empty for the player's own profile
};
struct UpdateUserTitleDisplayNameRequest : Command {
    std::string DisplayName;
};
struct UpdateAvatarUrlRequest : Command {
    std::string ImageUrl;
};
struct SetProfileLanguageRequest : Command {
    std::string Language;
};

struct GetUserDataResult {
    TextsByKey Data;
};
struct GetUserDataRequest {
    using Result = GetUserDataResult;
    std::vector<std::string> Keys;   // an empty list asks for all
};
struct UpdateUserDataRequest : Command {
    TextsByKey Data;
    std::vector<std::string> KeysToRemove;
};

// --- Friends: those whom the player follows

struct FriendInfo {
    std::string FriendId, TitleDisplayName;
    PlayerProfile Profile;
    std::vector<std::string> Tags;
};
struct GetFriendsListResult {
    std::vector<FriendInfo> Friends;
};
struct GetFriendsListRequest {
    using Result = GetFriendsListResult;
};
struct AddFriendRequest : Command {
    std::string FriendId, FriendUsername, FriendEmail, FriendTitleDisplayName;   // one of the four is filled in
};
struct RemoveFriendRequest : Command {
    std::string FriendId;
};
struct SetFriendTagsRequest : Command {
    std::string FriendId;
    std::vector<std::string> Tags;
};

// --- Records that all players share

struct GetTimeResult {
    engine::TimePoint Time;
};
struct GetTimeRequest {
    using Result = GetTimeResult;
};

struct GetTitleDataResult {
    TextsByKey Data;
};
struct GetTitleDataRequest {
    using Result = GetTitleDataResult;
};

struct TitleNewsItem {
    std::string NewsId, Title;
    std::string Body;   // a JSON object
    engine::TimePoint Timestamp;
};
struct GetTitleNewsResult {
    std::vector<TitleNewsItem> News;   // newest first
};
struct GetTitleNewsRequest {
    using Result = GetTitleNewsResult;
    int Count = 10;
};

// --- Statistics of one whole number. Each is a board too, whose positions count from 0.

struct StatisticUpdate {
    std::string StatisticName;
    int Value = 0;

    bool operator==(const StatisticUpdate&) const = default;
};
struct UpdatePlayerStatisticsRequest : Command {
    std::vector<StatisticUpdate> Statistics;
};
struct GetPlayerStatisticsResult {
    std::vector<StatisticValue> Statistics;
};
struct GetPlayerStatisticsRequest {
    using Result = GetPlayerStatisticsResult;
    std::vector<std::string> StatisticNames;   // an empty list asks for all
};

struct PlayerLeaderboardEntry {
    std::string PlayerId, DisplayName;
    int Position = 0, StatValue = 0;
    PlayerProfile Profile;
};
struct GetLeaderboardResult {
    std::vector<PlayerLeaderboardEntry> Leaderboard;
    int Version = 0;
};
struct GetLeaderboardRequest {
    using Result = GetLeaderboardResult;
    std::string StatisticName;
    int StartPosition = 0, MaxResultsCount = 10;
    bool ShowStatistics = false;
};
struct GetFriendLeaderboardRequest : GetLeaderboardRequest {};   // the board of the player and their friends
struct GetLeaderboardAroundPlayerRequest {
    using Result = GetLeaderboardResult;
    std::string StatisticName;
    int MaxResultsCount = 10;
    std::string PlayerId;   // empty: the player. Around one who isn't on the board there is nobody.
};

// The script that posts a score in an event: to the player's group on `board`, and plain to its "_global" board.
struct EventScoreRequest : Command {
    static constexpr const char* FUNCTION_NAME = "writeCombinedEventScoreWithBoardAndStats";
    static constexpr int GROUP_STEP = 100'000;   // the value on the board is group × this + score

    int score = 0, group = 0;
    std::string board;
    std::vector<StatisticUpdate> stats;
};

// --- Entity statistics, which have several columns. The ranks of their boards count from 1.

struct EntityStatistic {
    std::string Name;
    std::vector<std::string> Scores;   // one for each column, in decimal digits
    std::string Metadata;
};
using Columns = std::vector<std::string>;

struct UpdateStatisticsRequest : Command {
    std::vector<EntityStatistic> Statistics;
};
struct DeleteStatisticsRequest : Command {
    std::vector<std::string> StatisticNames;
};
struct GetStatisticsResponse {
    std::map<std::string, EntityStatistic, std::less<>> Statistics;
    std::map<std::string, Columns, std::less<>> ColumnDetails;
};
struct GetStatisticsRequest {
    using Result = GetStatisticsResponse;
    std::string EntityId;
    std::vector<std::string> StatisticNames;
};

struct EntityLeaderboardEntry {
    std::string EntityId, DisplayName;
    int Rank = 0;
    std::vector<std::string> Scores;
    std::string Metadata;
};
struct GetEntityLeaderboardResponse {
    game::Columns Columns;
    std::vector<EntityLeaderboardEntry> Rankings;
    int EntryCount = 0;   // how many entries the whole board has
};
struct GetEntityLeaderboardRequest {
    using Result = GetEntityLeaderboardResponse;
    std::string LeaderboardName;
    int StartingPosition = 1, PageSize = 10;
};
struct GetLeaderboardAroundEntityRequest {
    using Result = GetEntityLeaderboardResponse;
    std::string LeaderboardName;
    std::string EntityId;             // empty: the player
    int MaxSurroundingEntries = 10;   // beside the entity's own entry; half of them stand above it
};
struct GetFriendLeaderboardForEntityRequest {
    using Result = GetEntityLeaderboardResponse;
    std::string LeaderboardName;
};
struct GetLeaderboardForEntitiesRequest {
    using Result = GetEntityLeaderboardResponse;
    std::string LeaderboardName;
    std::vector<std::string> EntityIds;
};

}   // namespace game
