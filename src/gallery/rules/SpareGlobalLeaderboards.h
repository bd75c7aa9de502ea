#pragma once

#include "engine/scene/Component.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

struct GlobalLeaderboardPlayerInfo {
    std::string id, displayName;
    int rank = 0, score = 0;   // the rank counts from 0
    bool isMe = false;
};

// Reads the board on which an event has everybody's plain score: its top, or the entries around the player, as a text
// for developers. A trigger waits for the login.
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
