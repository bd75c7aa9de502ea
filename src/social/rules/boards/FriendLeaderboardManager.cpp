/*
 * Reads one page of a board with the player and their friends, puts in the player's current score
 * and ranks the list anew. The state guards against overlapping pulls.
 */
#include "social/rules/boards/FriendLeaderboardManager.h"

#include "social/rules/boards/PatientRead.h"
#include "social/rules/boards/SegLeaderboardValues.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/profile/HighScore.h"

namespace game {

using namespace engine;
using SegLeaderboardValues::pagination_size;

void FriendLeaderboardManager::PullScores(const std::string& boardName, std::function<void()> done) {
    if (state == State::PULLING_SCORES) return LogInfo("[FRIENDS] already pulling friend scores");
    // Cleared at the start, so the list is empty during a pull and after a failed one.
    friends.clear();
    state = State::PULLING_SCORES;
    auto read = [this, done](const GetLeaderboardResult& result) {
        Rank(result.Leaderboard);
        // Set before `done` is called, so that the callback sees the result and may start another
        // pull.
        state = State::READY;
        done();
    };
    auto failed = [this, done](const BackendError&) {
        state = State::ERROR;
        done();
    };
    PatientRead::Send(GetFriendLeaderboardRequest{{boardName, 0, pagination_size}}, {this, read, failed});
}

void FriendLeaderboardManager::Rank(std::vector<PlayerLeaderboardEntry> entries) {
    friends = std::move(entries);
    const std::optional<SegLeaderboardPlayerInfo>& me = SegmentedLeaderboardManager::instance()->myInfo;
    for (PlayerLeaderboardEntry& entry : friends) {
        // The board may lag behind the player's own score. If that isn't known yet, the board's
        // value stays.
        if (me && HighScore::isPlayer(entry.PlayerId)) entry.StatValue = me->score;
    }
    // The new score can change the order: with 50, 40 and 30, a player who went from 40 to 60
    // moves to the top, and the positions become 0, 1, 2 again. Equal scores keep the board's
    // order.
    std::ranges::stable_sort(friends, std::greater(), &PlayerLeaderboardEntry::StatValue);
    int position = 0;
    for (PlayerLeaderboardEntry& entry : friends) entry.Position = position++;
}

}   // namespace game
