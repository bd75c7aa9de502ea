#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

// The players whom the player follows. They needn't agree to that.
class Friends {
public:
    enum class FriendIdType { PlayerId, Username, Email, DisplayName };

    // The list as it was last read, with the player last; empty until then.
    inline static engine::Lasting<std::vector<FriendInfo>> friends;
    inline static engine::Event<> OnRead;
    static void GetFriends();
    static void Keep(std::vector<FriendInfo> others);   // takes over a list that other code has read
    static bool IsFollowed(std::string_view playerId);

    // Success is reported a second later, when the new list has been asked for; failure at once.
    static void AddFriend(FriendIdType idType, std::string friendId, bool showSuccess, bool showFail);
    static void RemoveFriend(std::string playerId);
    inline static engine::Event<> OnFollowSuccess, OnUnfollowSuccess, OnUnfollowFail;
    inline static engine::Event<> OnAdded;   // the player follows somebody new; raised at once
    inline static engine::Event<const BackendError&> OnFollowFail;

    // Follows the player that the setting "fixed_friend" names, once on this machine.
    static void TryToFriendGameDesigner();

    // For the shows, which tell the player whom they follow now.
    inline static engine::Event<const std::string&> OnNowFollowing;
    inline static engine::Event<const BackendError&> OnError;
};

}   // namespace game
