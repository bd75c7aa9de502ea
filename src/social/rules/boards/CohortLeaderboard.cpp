/*
 * Forms a player's group of rivals for one event, reads it back from the backend and dissolves it.
 * The work runs in chains of requests, each sent from the answer to the one before. Reading goes
 * from LoadCohort through the player's data, a statistic and the friends list to TakeMembers.
 * Recruiting goes from OnPlayerEngagedWithEvent through the server time, the statistics, the
 * player's data and a board to AddPlayersToCohortAsync, which ends by reading the cohort again.
 * Membership is stored only as a tag on followed players, so each reading filters the friends list
 * by it.
 */
#include "social/rules/boards/CohortLeaderboard.h"

#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "events/rules/BadgeBoosts.h"
#include "events/rules/EventReports.h"
#include "events/rules/EventRun.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/ProfileFacts.h"

namespace game {

using namespace engine;
using enum CohortLeaderboard::COHORT_LEADERBOARD_STATE;
using EventReports::NO_VALUE;

namespace {

constexpr const char *BEGIN = PlayerStatistics::STAT_EVT_BEGIN_TIME, *BOOST = PlayerStatistics::STAT_EVT_BADGE_BOOST,
                     *REFUSED_KEY = "CohortRefused";
// 70 candidates are five for each of the 14 places, which leaves room for rivals who are too
// strong or can't be added.
constexpr int CANDIDATES = 70, PASSES = 6;
constexpr int FIRST_TOLERANCE = 10, MORE_TOLERANCE = 25;   // by how many percent a rival's badge boost may be stronger
// Counts the rivals only, without the player.
constexpr size_t FEWEST_MEMBERS = 5;

// Friends without the tag were followed for other reasons. They must stay out of the cohort and
// must not be unfollowed with it.
std::vector<std::string> TaggedAmong(const std::vector<FriendInfo>& friends) {
    std::vector<std::string> ids;
    for (const FriendInfo& info : friends) {
        if (std::ranges::count(info.Tags, CohortLeaderboard::TAG)) ids.push_back(info.FriendId);
    }
    return ids;
}

// The result of a request that a routine waits for.
struct Outcome {
    // Empty until the backend has answered, so that a waiting routine can tell a failure from an
    // answer still to come.
    std::optional<bool> hasWorked;
    bool IsDone() const { return hasWorked.has_value(); }
};

// Sends a request in a form that a routine can wait for. The routine and both callbacks share the
// outcome, so it lasts until the last of them is done with it. A failure is logged and stored as
// false and doesn't touch the cohort's state, because a single refused rival must not end the
// recruiting.
template <class Request>
std::shared_ptr<Outcome> Ask(Request request, const char* complaint) {
    auto outcome = std::make_shared<Outcome>();
    auto failed = [=](const BackendError& error) {
        LogInfo("{}: {}", complaint, error.GenerateErrorReport());
        outcome->hasWorked = false;
    };
    BackendGateway::Operation<Request>()(request,
                                         {NOBODY, [=](const EmptyResponse&) { outcome->hasWorked = true; }, failed});
    return outcome;
}

std::shared_ptr<Outcome> AddFriendAsync(const std::string& id) {
    return Ask(AddFriendRequest{.FriendId = id}, "Failed to add friend");
}

std::shared_ptr<Outcome> SetFriendTagsAsync(const std::string& id) {
    return Ask(SetFriendTagsRequest{.FriendId = id, .Tags = {CohortLeaderboard::TAG}},
               "Failed to set friend tags (probably ok)");
}

Routine ReadOwnStatisticsSoon() {
    co_await 4_s;
    PlayerStatistics::GetPersonalStatistics();
}

}   // namespace

// Both callbacks hold a shared pointer to the cohort. That is why the lambdas passed in as `next`
// can capture a bare `this`: they are only run while `self` exists. The object must be owned by a
// shared_ptr, or shared_from_this throws.
template <class Result>
Answer<Result> CohortLeaderboard::Then(std::function<void(const Result&)> next) {
    return {
        NOBODY, [self = shared_from_this(), next](const Result& result) { next(result); },
        [self = shared_from_this()](const BackendError& error) { self->SetErrorState(error.GenerateErrorReport()); }};
}

// -- Reading the cohort

void CohortLeaderboard::LoadCohort() {
    if (!GameScene::IsEventScene()) return LogWarning("Warning: LoadCohort called but no active event.~~~");
    if (!BackendGateway::IsClientLoggedIn()) return SetErrorState("Not logged in, can't check cohort");
    if (cohortLeaderboardState == LOADING) return;
    // Without this, a load that failed after the data had come would go on with the old data
    // instead of asking the backend again.
    if (cohortLeaderboardState == ERROR) ResetData();
    loadedData ? DetermineCohortState() : LoadPlayerData();
}

// Asks for two things in turn: the event for which a cohort was last made, and the begin time in
// the statistics. The statistic decides whether the player has engaged, since
// CohortLeaderboardCreate writes a positive number of minutes there. A missing entry or a zero
// counts as not engaged.
void CohortLeaderboard::LoadPlayerData() {
    if (loadedDataError) return;
    SetState(LOADING);
    loadedDataError = true;   // reset once both answers have come
    auto takeStatistics = [this](const GetPlayerStatisticsResult& result) {
        activePlayerEngagedWithEvent = !result.Statistics.empty() && result.Statistics.front().Value > 0;
        loadedData = true;
        loadedDataError = false;
        DetermineCohortState();
    };
    BackendGateway::GetUserData({}, Then<GetUserDataResult>([=, this](const GetUserDataResult& result) {
                                    auto event = result.Data.find(COHORT_EVENT_KEY);
                                    // A player without the key gets an empty id, which is then
                                    // compared with the name of the running event like any other.
                                    activePlayerCohortEventId = event == result.Data.end() ? "" : event->second;
                                    BackendGateway::GetPlayerStatistics(
                                        {{BEGIN}}, Then<GetPlayerStatisticsResult>(takeStatistics));
                                }));
}

// Works on the data that LoadPlayerData or the recruiting has left in the fields, and asks the
// backend only for the friends. The checks go from the scene to the event to the player, as each
// one needs the one before.
void CohortLeaderboard::DetermineCohortState() {
    SetState(LOADING);
    if (!GameScene::IsEventScene()) return SetErrorState("Cohort Leaderboard only works with Events");
    if (!loadedData) return SetErrorState("No Cohort Event ID, Load Cohort first");
    if (!LteServer::lte()) {
        LogWarning("~~~ No active event, can't check cohort");
        return SetErrorState("No Active Event, can't check cohort");
    }
    if (!activePlayerEngagedWithEvent) return SetState(INACTIVE);
    // The stored cohort belongs to another event, so its members are unfollowed before a new one
    // can be made.
    if (activePlayerCohortEventId != LteServer::lte()->name) {
        CohortLeaderboardFullReset();
        return Friends::GetFriends();
    }
    auto read = [self = shared_from_this()](const GetFriendsListResult& result) {
        Friends::Keep(result.Friends);
        self->TakeMembers(result.Friends);
    };
    // If the friends can't be read, the cohort counts as empty and the state becomes INACTIVE, not
    // ERROR. This is why the answer is built by hand here and not with Then.
    BackendGateway::GetFriendsList(
        {}, {NOBODY, read, [self = shared_from_this()](const BackendError&) { self->TakeMembers({}); }});
}

// Ends a reading as well as a recruiting, so it also opens the way for the next creation. With 14
// tagged friends the list gets 15 ids. The player is added only after the check for emptiness, or
// a cohort without rivals would look active.
void CohortLeaderboard::TakeMembers(const std::vector<FriendInfo>& friends) {
    cohortCreateIsRunning = false;
    activeCohortIds = TaggedAmong(friends);
    if (activeCohortIds.empty()) return SetState(INACTIVE);
    activeCohortIds.push_back(BackendLogin::playerId());
    SetState(ACTIVE);
    StartRoutine(ReadOwnStatisticsSoon());
}

// -- Making a cohort

void CohortLeaderboard::OnPlayerEngagedWithEvent() {
    if (!GameScene::IsEventScene()) {
        LogWarning("Warning: Player Engaged with Event but no Event Active ~~~");
        return SetErrorState("No Event Active");
    }
    if (!BackendGateway::IsClientLoggedIn()) return SetErrorState("Can't get backend data");
    if (cohortLeaderboardState == LOADING) return;
    // Whether the player already has a cohort is known only after the read. Recruiting before it
    // could start a second one for the same event.
    if (!loadedData) LoadPlayerData();
    else if (!activePlayerEngagedWithEvent) CohortLeaderboardCreate();
}

// The flag stops a second creation while the requests of the first are under way. TakeMembers and
// SetErrorState clear it, so every end of the chain must pass through one of them.
void CohortLeaderboard::CohortLeaderboardCreate() {
    if (cohortCreateIsRunning || !LteServer::lte()) return;
    cohortCreateIsRunning = true;
    SetState(LOADING);
    // Set before the first request goes out. ResetData empties it, and by that the later steps
    // notice a deletion.
    activePlayerCohortEventId = LteServer::lte()->name;
    auto written = [this](const EmptyResponse&) {
        PlayerStatistics::GetPersonalStatistics();
        // The cohort may have been deleted meanwhile.
        if (activePlayerCohortEventId.empty()) return SetErrorState("Trying to create a null cohort event, exiting");
        ConfirmCohortForPlayer();
    };
    BackendGateway::GetTime(
        {}, Then<GetTimeResult>([=, this](const GetTimeResult& now) {
            Calculator::CalculateBadgeBonus();
            BackendLogin::ServerUtcNow = now.Time;
            UpdatePlayerStatisticsRequest request;
            // The begin time is in whole minutes, so it fits an int: 1,700,000,000 seconds become
            // 28,333,333. The other values start the event's statistics afresh.
            request.Statistics = {{BEGIN, int(now.Time.UnixSeconds() / 60)},
                                  {PlayerStatistics::STAT_MISSION_FINAL, NO_VALUE},
                                  {PlayerStatistics::STAT_MISSION_COMPLETE, 0},
                                  {PlayerStatistics::STAT_EVT_PROG, 0},
                                  {PlayerStatistics::STAT_PROD_CUR_A, 0},
                                  {PlayerStatistics::STAT_EVT_TIMEWARPS_USED, 0},
                                  {PlayerStatistics::STAT_EVT_LOCAL_PLAYTIME, 0},
                                  {PlayerStatistics::STAT_LASTACTIVE_TIMESTAMP, NO_VALUE},
                                  {PlayerStatistics::STAT_MISSION_TOTAL, EventRun::GetTotalMission()},
                                  {BOOST, PlayerStatistics::Clamped(
                                              std::nearbyint(std::max("stat_event_rerun_boost"_item->owned(), 0.0)))}};
            BackendGateway::UpdatePlayerStatistics(request, Then<EmptyResponse>(written));
        }));
}

// Stores the event's name with the player before any rival is followed. Needs
// activePlayerCohortEventId to be set, since that is what it writes.
void CohortLeaderboard::ConfirmCohortForPlayer() {
    BackendGateway::UpdateLastActiveTime();
    auto recruit = [this](const GetLeaderboardResult& board) {
        // A board with fewer than two entries is taken to have no rivals, and the cohort ends as
        // INACTIVE without an error.
        if (board.Leaderboard.size() < 2) return TakeMembers({});
        StartRoutine(AddPlayersToCohortAsync(shared_from_this(), board.Leaderboard));
    };
    BackendGateway::UpdateUserData(
        {.Data = {{COHORT_EVENT_KEY, activePlayerCohortEventId}}}, Then<EmptyResponse>([=, this](const EmptyResponse&) {
            activePlayerEngagedWithEvent = true;
            BackendGateway::GetLeaderboardLegacy({BEGIN, 0, CANDIDATES, true}, Then<GetLeaderboardResult>(recruit));
        }));
}

// Each pass accepts stronger rivals. The player and those who are followed already can't be added.
Routine CohortLeaderboard::AddPlayersToCohortAsync(std::shared_ptr<CohortLeaderboard> cohort,
                                                   std::vector<PlayerLeaderboardEntry> candidates) {
    // The routine outlives the answer that started it, so it owns its copy of the candidates and a
    // share of the cohort. Only rivals who were both followed and tagged are counted here.
    std::set<std::string> added;
    for (int pass = 0; pass < PASSES; ++pass) {
        // With a boost of 100 the first pass takes rivals up to 110, the second up to 135 and the
        // sixth up to 235. Near equals are thus asked first, and stronger ones only fill the
        // places left.
        int strongest =
            BadgeBoostCalculator::GetBadgeBoostForEvent(true).totalBoost + FIRST_TOLERANCE + pass * MORE_TOLERANCE;
        for (const PlayerLeaderboardEntry& entry : candidates) {
            // Leaves only the inner loop. The passes that remain stop here at their first
            // candidate.
            if (added.size() >= COHORT_SIZE_LIMIT) break;
            if (added.contains(entry.PlayerId) || StatisticOf(entry.Profile, BOOST) > strongest) continue;
            // One request at a time: the size of `added` must be settled before the next
            // candidate, or the limit could be exceeded.
            std::shared_ptr<Outcome> step = AddFriendAsync(entry.PlayerId);
            co_await step;
            if (!*step->hasWorked) continue;
            step = SetFriendTagsAsync(entry.PlayerId);
            co_await step;
            if (*step->hasWorked) added.insert(entry.PlayerId);
        }
    }
    // The members are read back from the backend, so the list comes from the tags and not from
    // `added`.
    if (added.size() >= FEWEST_MEMBERS) cohort->DetermineCohortState();
    else cohort->SetErrorState("Failed to create cohort leaderboard, could not find enough players.");
}

void CohortLeaderboard::OptOutCohortForPlayer() {
    // The refusal stays in the preferences until CohortLeaderboardFullReset sets the key back to
    // 0.
    PlayerPrefsUtil::SetInt(REFUSED_KEY, 1);
    cohortLeaderboardState = REFUSED;
}

// -- Deleting the cohort

void CohortLeaderboard::CohortLeaderboardFullReset() {
    if (!BackendGateway::IsClientLoggedIn()) return SetErrorState("Not logged in, can't check cohort");
    PlayerPrefsUtil::SetInt(REFUSED_KEY, 0);
    CohortLeaderboardDelete();
}

// The lambdas stand in reverse order: the statistics are written first, then the event key is
// removed, then the friends are read and unfollowed. A failure at any step leads to the error
// state, and `onComplete` isn't called.
void CohortLeaderboard::CohortLeaderboardDelete(std::function<void()> onComplete) {
    ResetData();
    SetState(LOADING);
    // The emptied fields now count as known, so the next engagement can recruit at once without
    // another read.
    loadedData = true;
    BackendGateway::UpdateLastActiveTime();
    auto remove = [this, onComplete](const GetFriendsListResult& result) { RemoveMembers(result.Friends, onComplete); };
    auto readFriends = [=, this](const EmptyResponse&) {
        BackendGateway::GetFriendsList({}, Then<GetFriendsListResult>(remove));
    };
    auto forgetEvent = [=, this](const EmptyResponse&) {
        BackendGateway::UpdateUserData({.KeysToRemove = {COHORT_EVENT_KEY}}, Then<EmptyResponse>(readFriends));
    };
    UpdatePlayerStatisticsRequest request;
    request.Statistics = {{PlayerStatistics::STAT_MISSION_COMPLETE, 0},
                          {PlayerStatistics::STAT_PROD_CUR_A, 0},
                          {PlayerStatistics::STAT_EVT_PROG, 0},
                          {PlayerStatistics::STAT_MISSION_FINAL, NO_VALUE},
                          {PlayerStatistics::STAT_EVT_LOCAL_PLAYTIME, 0},
                          {PlayerStatistics::STAT_MISSION_TOTAL, EventRun::GetTotalMission()}};
    BackendGateway::UpdatePlayerStatistics(request, Then<EmptyResponse>(forgetEvent));
}

void CohortLeaderboard::RemoveMembers(const std::vector<FriendInfo>& friends, std::function<void()> onComplete) {
    std::vector<std::string> members = TaggedAmong(friends);
    auto finish = [this, onComplete] { onComplete ? onComplete() : SetState(INACTIVE); };
    // Without members no answer would ever come to count down to the end.
    if (members.empty()) return finish();
    // The answers share one counter. With three members it goes 2, 1, 0, and the last answer
    // finishes, in whatever order they come. A failed removal doesn't count down.
    auto left = std::make_shared<size_t>(members.size());
    for (const std::string& id : members) {
        BackendGateway::RemoveFriend({.FriendId = id}, Then<EmptyResponse>([=](const EmptyResponse&) {
                                         if (--*left == 0) finish();
                                     }));
    }
}

// Forgets what was read, but neither sets a state nor raises the event. That is left to the
// caller.
void CohortLeaderboard::ResetData() {
    "stat_race_state"_item->SetOwned(-1);
    "stat_race_prize_collect2"_item->SetOwned(-1);
    loadedData = activePlayerEngagedWithEvent = false;
    activePlayerCohortEventId.clear();
    activeCohortIds.clear();
}

void CohortLeaderboard::SetState(COHORT_LEADERBOARD_STATE state) {
    // Set before the event is raised, so that listeners find the new state.
    cohortLeaderboardState = state;
    LeaderboardStateChanged.Raise();
}

void CohortLeaderboard::SetErrorState(std::string_view text) {
    LogWarning("Error retrieving user data: {}", text);
    // Otherwise a failed creation would block every later one.
    cohortCreateIsRunning = false;
    SetState(ERROR);
}

}   // namespace game
