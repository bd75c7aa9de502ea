/*
 * Turns two trigger flags into requests for the current global board, the top or the player's
 * surroundings, and keeps the answer both as rows and as one text. Both requests go through
 * BeginPull and end in GotLeaderboard, so the answer that arrives last decides what is held.
 */
#include "gallery/rules/SpareGlobalLeaderboards.h"

#include "social/rules/boards/PatientRead.h"
#include "social/rules/boards/SegLeaderboardValues.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/profile/HighScore.h"

namespace game {

using namespace engine;
using SegLeaderboardValues::pagination_size;

void GlobalLeaderboardManager::OnFrame() {
    if (!BackendGateway::IsClientLoggedIn()) return;
    // Reading the flag also clears it, so one trigger sends one request instead of one in each
    // frame.
    if (std::exchange(triggerTopPull, false)) StartTopScorePull();
    if (std::exchange(triggerNeabryPull, false)) StartNearbyScorePull();
}

void GlobalLeaderboardManager::StartTopScorePull() {
    BackendGateway::GetLeaderboardLegacy({SegmentedLeaderboardManager::GetCurrentGlobalBoardName(), 0, pagination_size},
                                         BeginPull());
}

void GlobalLeaderboardManager::StartNearbyScorePull() {
    BackendGateway::GetLeaderboardAroundPlayerLegacy(
        {.StatisticName = SegmentedLeaderboardManager::GetCurrentGlobalBoardName(), .MaxResultsCount = pagination_size},
        BeginPull());
}

Answer<GetLeaderboardResult> GlobalLeaderboardManager::BeginPull() {
    doingPull = true;
    return {this, std::bind_front(&GlobalLeaderboardManager::GotLeaderboard, this),
            [](const BackendError& error) { error.Log(); }};
}

void GlobalLeaderboardManager::GotLeaderboard(const GetLeaderboardResult& result) {
    // An answer replaces the rows and the text of the one before; without this, repeated pulls
    // would pile up.
    scores.clear();
    demoDisplay.clear();
    for (const PlayerLeaderboardEntry& entry : result.Leaderboard) {
        scores.push_back({entry.PlayerId, entry.DisplayName.empty() ? "unkown" : entry.DisplayName, entry.Position,
                          entry.StatValue, HighScore::isPlayer(entry.PlayerId)});
        // This reference points into the vector, so it holds only until the next push_back; it is
        // used up within the same pass.
        const GlobalLeaderboardPlayerInfo& info = scores.back();
        demoDisplay +=
            fmt::format("{}: {} : {}{}\n", info.rank, info.displayName, info.score, info.isMe ? " (ME)" : "");
    }
    doingPull = false;
}

}   // namespace game
