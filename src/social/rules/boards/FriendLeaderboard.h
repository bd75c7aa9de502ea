#pragma once

#include "core/BigNumber.h"
#include "engine/base/Event.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

// One player on the level board. Name and avatar are as they wrote them.
struct FriendLeaderboardData {
    std::string PlayerId, DisplayName, AvatarUrl;
    BigNumber SimulationXP = {};
    int PlayerLevel = 0;
    int Position = 0;   // from 1; 0 among friends
    bool HasScore = false;
};

// If the scores of an entry can't be read, its row has no score.
FriendLeaderboardData CreateFriendEntryData(const EntityLeaderboardEntry& entry, const Columns& columns);

// The player and their friends, each with the best that either of the two level boards has of them.
class FriendLeaderboard : public engine::Mortal {
public:
    enum class LEADERBOARD_STATE { LOADING, ACTIVE, ERROR };

    void Load();   // drops the answers that an earlier call still waits for

    LEADERBOARD_STATE leaderboardState = LEADERBOARD_STATE::LOADING;
    std::vector<FriendLeaderboardData> currentLeaderboard;   // the best first, those without a score last
    engine::Event<> LeaderboardStateChanged;

private:
    void LoadLeaderboardScores();
    void UpdateFriendWithLeaderboardData(FriendLeaderboardData found);
    void OnLeaderboardRequestComplete();
    void SetState(LEADERBOARD_STATE state);
    void SetErrorState(std::string_view text);

    std::unique_ptr<engine::Mortal> loading;   // owns the requests of the last load
    int pendingLeaderboardRequests = 0;
};

}   // namespace game
