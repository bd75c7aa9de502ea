#pragma once

#include "engine/scene/Component.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

// Reads the player and their friends from the board on which an event has everybody's plain score.
class FriendLeaderboardManager : public engine::Mortal {
public:
    enum class State { NOT_READY, PULLING_SCORES, ERROR, READY };

    // `done` is called at READY, or at ERROR after the last attempt. A call during a pull does nothing.
    void PullScores(const std::string& boardName, std::function<void()> done);

    State state = State::NOT_READY;
    std::vector<PlayerLeaderboardEntry> friends;   // the best first, and the player with the score of this moment

private:
    void Rank(std::vector<PlayerLeaderboardEntry> entries);
};

}   // namespace game
