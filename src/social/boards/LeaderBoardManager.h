#pragma once

#include "engine/canvas/Label.h"
#include "social/rules/boards/FriendLeaderboard.h"

namespace game {

class AddAFriendPopup;
class RankList;
class UIToggleButton;

// The level board: the players around the player, the best hundred, or the friends. The dashboards and the player's own
// card each have one; all follow the view that was chosen last. An answer for a view that was left is dropped.
class LeaderBoardManager final : public engine::Component {
public:
    enum class LoadState { Loading, Error, Success, NoResults };
    enum class LEADERBOARD_ACTIVEVIEW { GLOBAL, AROUNDPLAYER, TIER, FRIENDS, COHORT };
    static constexpr int PAGE = 100;

    static LeaderBoardManager& AddTo(engine::SceneObject& parent);

    inline static engine::Lasting<LEADERBOARD_ACTIVEVIEW> currentleaderboardActiveview =
        LEADERBOARD_ACTIVEVIEW::AROUNDPLAYER;
    // What this board has shown since it was loaded last: another board may have changed the view since.
    LEADERBOARD_ACTIVEVIEW shownView = LEADERBOARD_ACTIVEVIEW::AROUNDPLAYER;
    LoadState loadState = LoadState::Loading;
    int currentRangeStart = 0, currentRangeEnd = 0;   // the ranks of the last page
    engine::Event<> LeaderboardUpdated;               // a page of the level board is shown
    RankList* list = nullptr;

    // Also takes a player without a name through the introduction.
    void RefreshCurrentLeaderBoard();
    void DisplayLeaderboardAroundPlayer();
    void DisplayLeaderboardFollowing();
    void GetCurrentLeaderBoardTopScore();   // switches to the best hundred, or back
    void GetTopScoresBatch(int index);      // `index` counts from 0
    void ShowResearchRaceInfo();            // tells about the race of an event

    // -- The board of one plain statistic, in pages. No button leads to it.

    std::string currentStat;
    void GetTopScores(int index);

    void OnCreate() override;

    // --- For tests and tools

    void SetLeaderBoardNewStat(std::string newStat);
    // `places` is 100, 1,000 or 10,000, or as much below 0 for the way back.
    void TurnPage(int places) { GetTopScores(std::max(_index + places, 0)); }

private:
    void LoadView();
    // False, and the error is shown, while nobody is logged in.
    bool ClearLeaderboardAndSetLoading(LEADERBOARD_ACTIVEVIEW view);
    void UpdateLoaderView(LoadState state);
    template <class Result>
    Answer<Result> ForThisView(void (LeaderBoardManager::*show)(const Result&));
    void ShowLevelPage(const GetEntityLeaderboardResponse& response);
    void ShowStatisticPage(const GetLeaderboardResult& result);
    void OnFriendLeaderboardChange();
    void Encourage(const std::string& term);

    FriendLeaderboard friendLeaderboard;
    std::unique_ptr<engine::Mortal> requests;   // owns the requests of the present view
    int _index = 0;

    engine::SceneObject *navPanel = nullptr, *addFriend = nullptr;
    engine::Label *textStatRPHeader = nullptr, *status = nullptr, *encourager = nullptr;
    UIToggleButton* top = nullptr;
    engine::Ref<AddAFriendPopup> friendPopup;   // while the player adds a friend from here
};

}   // namespace game
