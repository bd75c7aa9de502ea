// Two readers of the board on which an event has everybody's plain score.
#pragma once

#include "engine/scene/Component.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

// The player and their friends on it.
class FriendLeaderboardManager : public engine::Mortal {
public:
    enum class State { NOT_READY, PULLING_SCORES, ERROR, READY };

    // `done` is called when it is ready, or has failed for good. A call during a pull does nothing.
    void PullScores(const std::string& boardName, std::function<void()> done);

    State state = State::NOT_READY;
    std::vector<PlayerLeaderboardEntry> friends;   // the best first, and the player with the score of this moment

private:
    void Rank(std::vector<PlayerLeaderboardEntry> entries);
};

struct GlobalLeaderboardPlayerInfo {
    std::string id, displayName;
    int rank = 0, score = 0;   // the rank from 0
    bool isMe = false;
};

// Its top, or the entries around the player, as a text for developers. A trigger waits for the login.
class GlobalLeaderboardManager final : public engine::Component {
public:
    bool triggerTopPull = false, triggerNeabryPull = false;
    bool doingPull = false;
    std::vector<GlobalLeaderboardPlayerInfo> scores;
    std::string demoDisplay;

    void StartTopScorePull();
    void StartNearbyScorePull();

    void OnFrame() override;

private:
    Answer<GetLeaderboardResult> BeginPull();
    void GotLeaderboard(const GetLeaderboardResult& result);
};

}   // namespace game
