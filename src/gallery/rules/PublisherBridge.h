#pragma once

// The messages that a publisher's edition would get from that publisher's own library. This edition has no such
// library.
namespace game::PublisherBridge {

// An object of the publisher's library, which is asked by the names of its getters.
class ForeignObject {
public:
    virtual ~ForeignObject() = default;
    virtual std::string Text(std::string_view getter) const = 0;
    virtual int Number(std::string_view getter) const = 0;
    virtual const ForeignObject& Element(int index) const = 0;   // only for an object that is a list
};

struct LeaderboardScore {
    std::string userId;
    int id = 0, score = 0;
    std::string userName, createTime;

    static LeaderboardScore From(const ForeignObject& object);
    bool operator==(const LeaderboardScore&) const = default;
};

struct UserInfo {
    std::string userId, userName;
    std::string userToken;   // a credential: kept in memory only, and never logged

    static UserInfo From(const ForeignObject& object);
};

// What the player did and got for it. Only the publisher's edition reports this.
inline void ReportActivity(int /*id*/, std::string_view /*name*/, std::string_view /*reward*/, int /*rewardAmount*/) {}

struct ILeaderboardListener {
    std::function<void(const std::vector<LeaderboardScore>&)> onSuccessAction;

    void onSuccess(const ForeignObject& list) const;   // called by the library
};

}   // namespace game::PublisherBridge
