/*
 * Builds a list of the player and their friends and ranks it by simulation XP. Load makes a row
 * for each person from the friends list, then asks two boards at once. Their answers are merged
 * into the rows in whatever order they come, and the last one sorts the list and makes it ACTIVE.
 * Listeners are told of each change of state.
 */
#include "social/rules/boards/FriendLeaderboard.h"

#include "core/PlayerPrefsUtil.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/SimLevel.h"
#include "social/rules/profile/HighScore.h"

namespace game {

using namespace engine;

// Name, avatar and position are filled in even if the scores can't be parsed. HasScore tells such
// a row from one with a real score of zero.
FriendLeaderboardData CreateFriendEntryData(const EntityLeaderboardEntry& entry, const Columns& columns) {
    FriendLeaderboardData data{.PlayerId = entry.EntityId,
                               .DisplayName = SimLevel::GetDisplayNameFromSimStatMetadata(entry.Metadata),
                               .AvatarUrl = SimLevel::GetAvatarIconFromSimStatMetadata(entry.Metadata),
                               .Position = entry.Rank};
    if (std::optional<SimLevel::Scores> scores = SimLevel::TryParseLeaderboardEntry(entry, columns)) {
        data.SimulationXP = BigNumber(SimLevel::ConvertLongToMantissa(scores->mantissaLong), scores->exponent);
        data.PlayerLevel = scores->playerLevel;
        data.HasScore = true;
    }
    return data;
}

void FriendLeaderboard::Load() {
    // Replaced before anything else, as a late answer from an earlier load would add its rows to
    // the new list or count down its requests.
    loading = std::make_unique<Mortal>();
    if (!BackendGateway::IsClientLoggedIn()) return SetErrorState("No Player ID, can't check friends leaderboard");
    currentLeaderboard.clear();
    SetState(LEADERBOARD_STATE::LOADING);
    auto list = [this](const GetFriendsListResult& result) {
        // The player comes first, and the stable sort keeps them ahead of friends with an equal
        // score.
        currentLeaderboard.push_back({BackendLogin::playerId(), PlayerPrefsUtil::GetString(HighScore::kPlayerName),
                                      PlayerPrefsUtil::GetString(HighScore::kPlayerAvatarUrl)});
        for (const FriendInfo& info : result.Friends)
            currentLeaderboard.push_back({info.FriendId, info.TitleDisplayName, info.Profile.AvatarUrl});
        LoadLeaderboardScores();
    };
    BackendGateway::GetFriendsList(
        {}, {loading.get(), list, [this](const BackendError& error) { SetErrorState(error.Message); }});
}

void FriendLeaderboard::LoadLeaderboardScores() {
    // Must equal the number of boards in the loop below, and is set before the first request so
    // that no answer can find an old count.
    pendingLeaderboardRequests = 2;
    for (const char* name : {SimLevel::SIM_XP_LEADERBOARD_NAME_PROD, SimLevel::SIM_XP_LEADERBOARD_NAME_BETA}) {
        auto read = [this](const GetEntityLeaderboardResponse& response) {
            for (const EntityLeaderboardEntry& entry : response.Rankings)
                UpdateFriendWithLeaderboardData(CreateFriendEntryData(entry, response.Columns));
            OnLeaderboardRequestComplete();
        };
        // A failed board counts as finished, so the other one's scores are still shown. If both
        // fail, the list becomes ACTIVE without scores.
        auto failed = [this, name](const BackendError& error) {
            LogWarning("Failed to load friend leaderboard {}: {}", name, error.GenerateErrorReport());
            OnLeaderboardRequestComplete();
        };
        BackendGateway::GetFriendLeaderboard({.LeaderboardName = name}, {loading.get(), read, failed});
    }
}

void FriendLeaderboard::UpdateFriendWithLeaderboardData(FriendLeaderboardData found) {
    auto row = std::ranges::find(currentLeaderboard, found.PlayerId, &FriendLeaderboardData::PlayerId);
    // The rows come from the friends list alone. A board can't add anyone.
    if (row == currentLeaderboard.end()) return;
    // XP and level are taken together from the better entry. With 5e10 at level 40 on one board
    // and 3e12 at level 55 on the other, the row ends with 3e12 and 55, whichever comes first.
    if (found.HasScore && (!row->HasScore || found.SimulationXP > row->SimulationXP)) {
        row->SimulationXP = found.SimulationXP;
        row->PlayerLevel = found.PlayerLevel;
        row->HasScore = true;
    }
    // An empty name or avatar doesn't overwrite the one from the friends list. If both boards have
    // one, the later answer wins.
    if (!found.DisplayName.empty()) row->DisplayName = std::move(found.DisplayName);
    if (!found.AvatarUrl.empty()) row->AvatarUrl = std::move(found.AvatarUrl);
}

void FriendLeaderboard::OnLeaderboardRequestComplete() {
    // The first of the two answers returns here, and the second one sorts.
    if (--pendingLeaderboardRequests > 0) return;
    std::ranges::stable_sort(currentLeaderboard, [](const FriendLeaderboardData& a, const FriendLeaderboardData& b) {
        // Rows without a score are compared by equal default XP, so they keep the order of the
        // friends list.
        return a.HasScore != b.HasScore ? a.HasScore : a.SimulationXP > b.SimulationXP;
    });
    SetState(LEADERBOARD_STATE::ACTIVE);
}

void FriendLeaderboard::SetState(LEADERBOARD_STATE state) {
    leaderboardState = state;
    LeaderboardStateChanged.Raise();
}

void FriendLeaderboard::SetErrorState(std::string_view text) {
    LogWarning("Error retrieving friend leaderboard data: {}", text);
    SetState(LEADERBOARD_STATE::ERROR);
}

}   // namespace game
