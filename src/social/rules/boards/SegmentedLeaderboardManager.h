#pragma once

#include "core/Singleton.h"
#include "online/rules/backend/BackendTypes.h"
#include "social/rules/boards/EventField.h"

namespace game {

class GroupPull;
class ItemInfo;
struct LTEData;
struct SegLeaderboardRankGroup;

// The player's score in an event and their place on its board. Players compete in groups of some 500, which computed
// rivals fill up. This class finds the player a group, posts their score and keeps the field up to date; for the prize
// it reads the board of an event that is over. There is one for as long as the program runs.
class SegmentedLeaderboardManager final : public Singleton<SegmentedLeaderboardManager> {
public:
    enum class State { NOT_STARTED, INITIALIZING, LOOKING_FOR_GROUP, GOT_GROUP, PULLING_SCORES, DONE };
    static constexpr std::string_view BOARD_PREFIX = "evt_seg_board_";

    SegmentedLeaderboardManager();
    ~SegmentedLeaderboardManager() override;

    // The two boards of the schedule's current event: that of the groups, and that with everybody's plain score.
    static std::string GetCurrentBoardName();
    static std::string GetCurrentGlobalBoardName();
    // The points that the save has of this board's event; 0 if the player has been in another event since.
    static int SavedScoreOn(std::string_view board);

    // -- Simulations come and go

    void OnSceneLoad();
    void OnSceneEnd();     // posts the points that the board hasn't got yet
    void OnLoggedIn();     // a board that has failed starts again
    void ForgetPlayer();   // another game takes over

    // -- The score. It is 0 until LoadEventCurrency has found the item that holds it.

    void LoadEventCurrency(bool resetEvent);
    int GetScore() const;
    void IncreaseEventScore(int value);
    void LogPurchase(const ItemInfo& itemInfo, int amount);
    void LogGoldBoost(bool isRare);

    // -- The board

    State state = State::NOT_STARTED;
    bool inEventScene = false;
    bool searchFailed = false, searchRetryPending = false;
    std::string boardName;
    int myGroupId = -1;

    std::vector<SegLeaderboardPlayerInfo> cohort;   // the field as it was last built; a running pull doesn't change it
    std::optional<SegLeaderboardPlayerInfo> myInfo;
    const SegLeaderboardRankGroup& myRankGroup() const;   // the last segment while the player has no place
    bool IsReady() const { return state == State::DONE && !cohort.empty(); }

    void StartLeaderboardSearchViaIndex();
    void StartNearbyLeaderboardSearch();
    void PopulateGroupInfo();   // called by itself in a frame in which the score has changed

    // -- For the prize

    void TriggerSearchOnly(std::string targetBoard);   // the player gets no group on that board
    void ApplyLockedPrizeResult(std::string board, int rank, int score, int groupId);
    void TriggerDebugSearch(int targetRank);

    void OnFrame() override;

private:
    using Entries = std::vector<SegLeaderboardPlayerInfo>;

    void Reset();
    void StartBoard();
    void GetInitialStats();
    void StartFindGroup();
    void JoinGroup(const std::array<int, 3>& probedGroups);
    void SendScore(bool pullAfterSend);
    void CheckScore();
    void GotGroup(std::optional<Entries> found);
    void GotNearby(std::optional<Entries> found);
    void RetryEmptyGroup();
    void PullLater(engine::Duration wait);
    void Fail();
    const LTEData* EventOfBoard() const;

    engine::Ref<ItemInfo> eventCurrency;
    Entries entries;   // the real players of the group

    std::unique_ptr<engine::Mortal> session;   // owns the requests for one board
    std::unique_ptr<GroupPull> pull;
    engine::Tween delayedPull;
    bool doNotGroupPlayer = false;
    int leaderboardSearchAttemptCount = 0, prevMiddleRankIndex = -1;

    int prevSubmittedScore = 0;
    std::map<std::string, int> lastSentStats;
    double nextScoreCheck = 0;                          // in real time
    double lastFullRefresh = 0, lastLocalRefresh = 0;   // in game time
};

}   // namespace game
