#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "social/rules/boards/FriendLeaderboardManager.h"

namespace game {

class RankList;
class UIToggleButton;
struct SegLeaderboardRankGroup;

// The board of an event: what each segment wins and where the player stands, and on a second tab their friends. It is
// filled once, when it opens.
class SegLeaderboardDisplay final : public engine::Component {
public:
    static void ShowRunningEvent();
    static void ShowFinalResults(std::function<void()> claim);   // the claim button is the only way out

    bool eventIsDone = false;
    RankList* friendsList = nullptr;

    void OnCreate() override;
    void OnStart() override;

private:
    void AddSegments(engine::SceneObject& list);
    void AddNextRankNote(engine::SceneObject& list, const SegLeaderboardRankGroup& better) const;
    void AddMyPosition(engine::SceneObject& list) const;
    void ShowTab(bool isFriends);
    void PullFriends();
    void PopulateFriendsBoard();

    FriendLeaderboardManager friendLeaderboardManager;
    engine::SceneObject *cohortPage = nullptr, *friendsPage = nullptr, *segments = nullptr;
    UIToggleButton *cohortButton = nullptr, *friendsButton = nullptr;
    engine::Label* friendsNote = nullptr;
    float scrollPosition = 1;
};

// The player's place on the HUD of an event, once they have one. Points fly to it, and it is pressed by "Event board".
class SegmentedLeaderboardButtonDisplay final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& row);

    void OnFrame() override;

private:
    engine::SceneObject *holder = nullptr, *loadingIcon = nullptr;
    engine::Label* txtRank = nullptr;
    int shownRank = 0;
};

}   // namespace game
