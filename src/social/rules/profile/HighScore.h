#pragma once

#include "online/rules/backend/BackendLogin.h"

namespace game {

// Who the player is on the boards.
class HighScore {
public:
    static constexpr const char* NEW_PLAYER_NAME = "NEW";   // what older games called a player without a name
    static constexpr const char* kPlayerName = "PlayerName";
    static constexpr const char* kPlayerAvatarUrl = "PlayerAvatarUrl";

    inline static engine::Lasting<int> rank = 0;   // the last known place on the level board, from 1

    static FriendInfo& playerInfo() { return BackendLogin::playerInfo; }
    static bool isPlayer(std::string_view playerId) {
        return !playerId.empty() && playerId == BackendLogin::playerId();
    }
    static bool IsChosen(std::string_view name) { return !name.empty() && name != NEW_PLAYER_NAME; }
    static bool isPlayerRegistered() { return IsChosen(playerInfo().Profile.DisplayName); }
};

}   // namespace game
