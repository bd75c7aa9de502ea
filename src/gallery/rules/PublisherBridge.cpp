/*
 * Copies objects of the publisher's library into plain structs, asking for each value by the name
 * of its getter. The leaderboard callback converts the foreign list element by element and hands
 * over all scores in a single call.
 */
#include "gallery/rules/PublisherBridge.h"

#include "engine/base/Log.h"

namespace game::PublisherBridge {

LeaderboardScore LeaderboardScore::From(const ForeignObject& object) {
    return {object.Text("getUserId"), object.Number("getId"), object.Number("getScore"), object.Text("getUserName"),
            object.Text("getCreateTime")};
}

UserInfo UserInfo::From(const ForeignObject& object) {
    UserInfo user{object.Text("getUserId"), object.Text("getUserName"), object.Text("getUserToken")};
    engine::LogInfo("userid={} userName={}", user.userId, user.userName);
    return user;
}

void ILeaderboardListener::onSuccess(const ForeignObject& list) const {
    // Without an action the list isn't read at all; an empty list still reaches the action, as an
    // empty vector.
    if (!onSuccessAction) return;
    std::vector<LeaderboardScore> scores;
    for (int i = 0, count = list.Number("size"); i < count; ++i)
        scores.push_back(LeaderboardScore::From(list.Element(i)));
    onSuccessAction(scores);
}

}   // namespace game::PublisherBridge
