/*
 * Keeps the list of those the player follows and changes it through the backend. Answers arrive in
 * callbacks, which raise events for listeners. After a successful add or removal the list is read
 * again a second later, and each list that arrives passes through Keep.
 */
#include "social/rules/profile/Friends.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "online/rules/backend/BackendGateway.h"
#include "social/rules/profile/HighScore.h"

namespace game {

using namespace engine;

namespace {

void LogFailure(const BackendError& error) {
    LogInfo("Got error retrieving user data: {}", error.GenerateErrorReport());
}

// Raises the event right after sending the request, without waiting for the new list; OnRead
// reports that one. The event must outlive the delay, as only its address is kept.
Routine ReadAgainAndTell(const Event<>* done) {
    co_await RealTime{1_s};
    Friends::GetFriends();
    done->Raise();
}

}   // namespace

void Friends::GetFriends() {
    BackendGateway::GetFriendsList(
        {}, {NOBODY, [](const GetFriendsListResult& result) { Keep(result.Friends); }, LogFailure});
}

void Friends::Keep(std::vector<FriendInfo> others) {
    // Any entry of the player's own is removed before a fresh one is added, so they appear exactly
    // once.
    std::erase_if(others, [](const FriendInfo& info) { return HighScore::isPlayer(info.FriendId); });
    others.push_back(HighScore::playerInfo());
    friends = std::move(others);
    OnRead.Raise();
}

bool Friends::IsFollowed(std::string_view playerId) {
    // The player is in the list too but doesn't follow themselves.
    return !HighScore::isPlayer(playerId) && std::ranges::count(*friends, playerId, &FriendInfo::FriendId);
}

void Friends::AddFriend(FriendIdType idType, std::string friendId, bool showSuccess, bool showFail) {
    // The enum's value is the index here, so this order must match the order of FriendIdType.
    constexpr std::array FIELDS = {&AddFriendRequest::FriendId, &AddFriendRequest::FriendUsername,
                                   &AddFriendRequest::FriendEmail, &AddFriendRequest::FriendTitleDisplayName};
    AddFriendRequest request;
    request.*FIELDS[size_t(idType)] = friendId;
    auto added = [=](const EmptyResponse&) {
        LogInfo("Friend added successfully!");
        OnAdded.Raise();
        if (showSuccess) OnNowFollowing.Raise(friendId);
        StartRoutine(ReadAgainAndTell(&OnFollowSuccess));
    };
    auto failed = [=](const BackendError& error) {
        LogFailure(error);
        if (showFail) OnError.Raise(error);
        OnFollowFail.Raise(error);
    };
    BackendGateway::AddFriend(request, {NOBODY, added, failed});
}

void Friends::RemoveFriend(std::string playerId) {
    auto removed = [playerId](const EmptyResponse&) {
        // Takes the entry out at once, so listeners see the change before the list is read again.
        std::erase_if(*friends, [&](const FriendInfo& info) { return info.FriendId == playerId; });
        OnRead.Raise();
        StartRoutine(ReadAgainAndTell(&OnUnfollowSuccess));
    };
    auto failed = [](const BackendError& error) {
        OnError.Raise(error);
        OnUnfollowFail.Raise();
    };
    BackendGateway::RemoveFriend({.FriendId = playerId}, {NOBODY, removed, failed});
}

void Friends::TryToFriendGameDesigner() {
    constexpr const char* FRIENDED_DEV = "frienddev";
    if (Setting("fixed_friend").empty() || PlayerPrefsUtil::GetInt(FRIENDED_DEV) != 0) return;
    AddFriend(FriendIdType::DisplayName, Setting("fixed_friend"), false, true);
    // Set when the request is sent, whatever the answer, so this is tried only once.
    PlayerPrefsUtil::SetInt(FRIENDED_DEV, 1);
}

}   // namespace game
