/*
 * Shows the ranks of players in a dashboard, one view at a time: levels around the player, the top
 * of that board, friends, or the race of an event. Each view begins in
 * ClearLeaderboardAndSetLoading, which empties the list, drops the requests of the view before and
 * tells whether a new one may be sent. Answers come back to ShowLevelPage, ShowStatisticPage or
 * OnFriendLeaderboardChange, which fill the list and set the status line. The chosen view is
 * static, so a new board can go on where another stopped. RankPanel holds the board, triggers its
 * loading and keeps the tabs in step.
 */
#include "social/boards/LeaderBoardManager.h"

#include "core/GameScene.h"
#include "engine/scene/Template.h"
#include "level/rules/PlayerLevel.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/backend/SimLevel.h"
#include "online/rules/home/HomeLink.h"
#include "social/boards/RankList.h"
#include "social/profile/NamePanels.h"
#include "social/profile/ProfileLook.h"
#include "social/profile/ProfilePanels.h"
#include "social/profile/ShowNameInput.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/kit/SmallWidgets.h"

namespace game {

using namespace engine;
using namespace ProfileLook;
using enum LeaderBoardManager::LEADERBOARD_ACTIVEVIEW;

namespace {

constexpr int SURROUNDING = 50;   // rows on each side of the player

// The tab of a dashboard: the player's own name above the board. In an event it begins with the race among friends.
class RankPanel final : public DashboardPanel {
public:
    void OnCreate() override {
        DashboardPanel::OnCreate();
        bool isEvent = GameScene::IsEventScene();
        SceneObject& column = Look::AddColumn(object(), "boards", 8);
        ShowNameInput::AddTo(column, true);
        SceneObject& row = Look::AddRow(column, "tabs");
        board = &LeaderBoardManager::AddTo(column);
        first = isEvent ? &AddWideTab(row, "l_research_race", [this] { board->ShowResearchRaceInfo(); })
                        : &AddWideTab(row, "w_tab_leaderboard", [this] { board->DisplayLeaderboardAroundPlayer(); });
        friends = &AddWideTab(row, "w_tab_friends", [this] { board->DisplayLeaderboardFollowing(); });
        UIToggleButton& about = Look::AddTab(
            row, "about the board", FindSprite("ui/icons/info"),
            isEvent ? ProfilePanels::ShowResearchRaceAboutMessage : ProfilePanels::ShowAboutProgressionMessage);
        AddHoverName(about.object(), isEvent ? "l_research_race" : "w_rp");
        // Has to name the view of the tab made above as first, because OnAfterFrame compares the
        // two to mark that tab.
        firstView = isEvent ? COHORT : AROUNDPLAYER;
        // Elsewhere the view that was chosen last stays, unless it is the race of an event that was left.
        if (isEvent || *LeaderBoardManager::currentleaderboardActiveview == COHORT)
            LeaderBoardManager::currentleaderboardActiveview = firstView;
    }
    void OnEnable() override {
        DashboardPanel::OnEnable();
        // Loading waits for OnAfterFrame, so that being enabled and pressed in the same frame
        // leads to one refresh.
        isDue = true;
    }
    void OnPressedAgain() override { isDue = true; }
    void OnAfterFrame() override {
        if (std::exchange(isDue, false)) board->RefreshCurrentLeaderBoard();
        // The exchange stores the view now shown and hands back the one marked before; if they are
        // equal, the tabs are right. markedView starts empty, so the first pass marks them in any
        // case. With GLOBAL shown neither tab lights up, as that view belongs to the button in the
        // board's head.
        if (std::exchange(markedView, board->shownView) == board->shownView) return;
        first->SetActiveMenuItem(markedView == firstView);
        friends->SetActiveMenuItem(markedView == FRIENDS);
    }

private:
    LeaderBoardManager* board = nullptr;
    UIToggleButton *first = nullptr, *friends = nullptr;
    LeaderBoardManager::LEADERBOARD_ACTIVEVIEW firstView = AROUNDPLAYER;
    std::optional<LeaderBoardManager::LEADERBOARD_ACTIVEVIEW> markedView;
    bool isDue = false;
};

SceneObject& MakeRankPanel(SceneObject& parent) {
    return AddRect(parent, "RankPanel").object().Add<RankPanel>().object();
}

// One maker serves both names, since RankPanel itself asks whether the scene is an event.
const RegisterTemplate inEngine("ui/engine/Leaderboard", MakeRankPanel),
    inEvent("ui/dashboard/EventLeaderboard", MakeRankPanel);

}   // namespace

LeaderBoardManager& LeaderBoardManager::AddTo(SceneObject& parent) {
    SceneObject& column = Look::AddColumn(parent, "LeaderBoardManager", 6);
    column.Add<LayoutElement>().SetFlexible({1, 1});
    return column.Add<LeaderBoardManager>([&](LeaderBoardManager& made) {
        made.navPanel = &Look::AddRow(column, "head");
        made.top = &Look::AddTab(*made.navPanel, "leaderboard_top_100", nullptr,
                                 [&made] { made.GetCurrentLeaderBoardTopScore(); });
        made.top->object().Get<LayoutElement>()->SetPreferred({96, 30});
        made.textStatRPHeader = &Look::AddNote(*made.navPanel, "l_header_rp");
        Look::Align(*made.textStatRPHeader, TextAlign::Right);
        TakeRest(made.textStatRPHeader->object());
        Look::RunAsRead(*made.navPanel);

        made.list = &RankList::AddTo(column);
        made.status = &AddCentredNote(*made.list->footer, "w_loading");
        made.encourager = &AddCentredNote(*made.list->footer, "");
        auto askForFriend = [&made] { made.friendPopup = AddAFriendPopup::Show(); };
        made.addFriend = &Look::AddButton(column, "a_add_friend", Look::MAIN, askForFriend).object();
        made.addFriend->SetActive(false);
    });
}

void LeaderBoardManager::OnCreate() {
    // GetTopScores asks for this statistic. The level views don't use it: they take their board's
    // name from SimLevel.
    currentStat = GameScene::IsEventScene()          ? PlayerStatistics::STAT_EVT_BEGIN_TIME
                  : PlayerStatistics::IsBetaPlayer() ? "rp_beta"
                                                     : "rp";
    friendLeaderboard.LeaderboardStateChanged.Connect(this, [this] { OnFriendLeaderboardChange(); });
    for (Event<>* change : {&OwnProfile::OnNameChanged, &OwnProfile::OnAvatarAccepted}) {
        change->Connect(this, [this] {
            // A hidden board can skip this, because RankPanel loads again when it is enabled.
            if (IsActive()) LoadView();
        });
    }
    // The level board stays as it is, so that the player can go on reading where they found somebody.
    for (Event<>* change : {&Friends::OnAdded, &Friends::OnUnfollowSuccess}) {
        change->Connect(this, [this] {
            if (IsActive() && shownView == FRIENDS) friendLeaderboard.Load();
        });
    }
    // The button on the page about the race leads on to the friends: that is where the new one is to be seen. Whoever
    // follows a player on their card stays on the page.
    Friends::OnFollowSuccess.Connect(this, [this] {
        if (IsActive() && friendPopup && shownView == COHORT) DisplayLeaderboardFollowing();
    });
    // The player may have opened the board before the login.
    BackendLogin::OnProfileRead.Connect(this, [this] {
        // Limited to a failed board, so that one already filled keeps its place.
        if (IsActive() && loadState == LoadState::Error) LoadView();
    });
}

// -- Views

void LeaderBoardManager::RefreshCurrentLeaderBoard() {
    BackendGateway::UpdateLastActiveTime();
    // An empty id means that the player isn't known yet, so it is too early to greet them as new.
    bool isKnown = !HighScore::playerInfo().Profile.PlayerId.empty();
    if (BackendLogin::IsLoggedIn() && isKnown && !HighScore::isPlayerRegistered())
        ProfilePanels::ShowNewPlayerMessage();
    LoadView();
}

void LeaderBoardManager::LoadView() {
    switch (*currentleaderboardActiveview) {
        case FRIENDS: return DisplayLeaderboardFollowing();
        case AROUNDPLAYER: return DisplayLeaderboardAroundPlayer();
        case GLOBAL: return GetTopScoresBatch(0);
        case COHORT: return ShowResearchRaceInfo();
        case TIER: return;
    }
}

// The start of every view. False means that the client isn't logged in: the status line then
// already shows the failure, and the caller has just to leave.
bool LeaderBoardManager::ClearLeaderboardAndSetLoading(LEADERBOARD_ACTIVEVIEW view) {
    currentleaderboardActiveview = shownView = view;
    // ForThisView ties each answer to this object. Replacing it lets go of the requests still
    // under way, so a late page can't land in the view that follows.
    requests = std::make_unique<Mortal>();
    list->SetRows({});
    Encourage("");
    navPanel->SetActive(view != FRIENDS && view != COHORT);
    addFriend->SetActive(view == FRIENDS || view == COHORT);
    top->SetActiveMenuItem(view == GLOBAL);
    UpdateLoaderView(BackendGateway::IsClientLoggedIn() ? LoadState::Loading : LoadState::Error);
    return loadState == LoadState::Loading;
}

void LeaderBoardManager::UpdateLoaderView(LoadState state) {
    // Indexed by the number of the LoadState, so the order must follow that enum. The empty term
    // belongs to Success, for which the line is hidden.
    constexpr std::array TERMS = {"w_loading", "w_board_failed", "", "w_no_results"};
    loadState = state;
    status->object().SetActive(state != LoadState::Success);
    Look::SetTerm(*status, TERMS[size_t(state)]);
}

void LeaderBoardManager::Encourage(const std::string& term) {
    encourager->object().SetActive(!term.empty());
    Look::SetTerm(*encourager, term);
}

template <class Result>
Answer<Result> LeaderBoardManager::ForThisView(void (LeaderBoardManager::*show)(const Result&)) {
    // Takes the requests object of the moment, so it has to be called after
    // ClearLeaderboardAndSetLoading has made a new one.
    return {requests.get(), std::bind_front(show, this), [this](const BackendError& error) {
                LogWarning("Leaderboard loading error: {}", error.GenerateErrorReport());
                UpdateLoaderView(LoadState::Error);
            }};
}

void LeaderBoardManager::ShowResearchRaceInfo() {
    ClearLeaderboardAndSetLoading(COHORT);
    // This page asks the backend for no rows, so it counts as loaded even without a login.
    UpdateLoaderView(LoadState::Success);
    Encourage(HomeLink::IsShared() ? "l_research_race_about" : AloneNote());
}

// -- The level board

void LeaderBoardManager::DisplayLeaderboardAroundPlayer() {
    if (!ClearLeaderboardAndSetLoading(AROUNDPLAYER)) return;
    // The level goes to the backend first, so that the board fetched afterwards can count it. The
    // answer is made before the save: if the player changes the view meanwhile, it is still tied
    // to the old requests and falls away, instead of joining the new ones.
    PlayerLevel::SavePlayerLevelToBackend([answer = ForThisView(&LeaderBoardManager::ShowLevelPage)] {
        // The limit covers both sides together: 50 rows each way make 100.
        BackendGateway::GetLeaderboardAroundPlayer(
            {.LeaderboardName = SimLevel::GetGlobalLeaderboardName(), .MaxSurroundingEntries = 2 * SURROUNDING},
            answer);
    });
}

void LeaderBoardManager::GetCurrentLeaderBoardTopScore() {
    shownView == GLOBAL ? DisplayLeaderboardAroundPlayer() : GetTopScoresBatch(0);
}

void LeaderBoardManager::GetTopScoresBatch(int index) {
    _index = index;
    if (!ClearLeaderboardAndSetLoading(GLOBAL)) return;
    // The index counts from 0 and ranks from 1, so index 0 starts the page at rank 1.
    BackendGateway::GetLeaderboard({SimLevel::GetGlobalLeaderboardName(), index + 1, PAGE},
                                   ForThisView(&LeaderBoardManager::ShowLevelPage));
}

void LeaderBoardManager::ShowLevelPage(const GetEntityLeaderboardResponse& response) {
    if (!response.Rankings.empty()) {
        currentRangeStart = response.Rankings.front().Rank;
        currentRangeEnd = response.Rankings.back().Rank;
    }
    std::vector<RankRowData> rows;
    std::optional<size_t> ownRow;
    for (const EntityLeaderboardEntry& entry : response.Rankings) {
        FriendLeaderboardData data = CreateFriendEntryData(entry, response.Columns);
        if (!data.HasScore) {
            LogWarning("Failed to parse leaderboard entry for {}", entry.EntityId);
            continue;
        }
        if (HighScore::isPlayer(data.PlayerId)) {
            // Counts the rows kept so far, not the entries: if the player is the fifth entry and
            // one before was skipped, this is 3, the place that CenterScrollOn needs.
            ownRow = rows.size();
            HighScore::rank = _index = entry.Rank;
        }
        rows.push_back(RankRowData::SetUpSimScore(data));
    }
    list->SetRows(std::move(rows));
    bool isAround = shownView == AROUNDPLAYER;
    // Reads the count from the list, as rows has been moved away.
    if (isAround) Encourage(list->Rows().size() > 1 ? "l_encourager" : AloneNote());
    if (isAround && ownRow) list->CenterScrollOn(*ownRow);
    // Around the player an empty page still counts as loaded, since the note about being alone
    // stands there; the top board says that there are no results.
    UpdateLoaderView(isAround || !response.Rankings.empty() ? LoadState::Success : LoadState::NoResults);
    LeaderboardUpdated.Raise();
}

// -- Friends

void LeaderBoardManager::DisplayLeaderboardFollowing() {
    if (ClearLeaderboardAndSetLoading(FRIENDS)) friendLeaderboard.Load();
}

void LeaderBoardManager::OnFriendLeaderboardChange() {
    using State = FriendLeaderboard::LEADERBOARD_STATE;
    // The friends' board loads on its own, outside requests, so its news can arrive after the
    // player has moved on.
    if (shownView != FRIENDS) return;
    State state = friendLeaderboard.leaderboardState;
    UpdateLoaderView(state == State::LOADING ? LoadState::Loading
                     : state == State::ERROR ? LoadState::Error
                                             : LoadState::Success);
    if (state != State::ACTIVE) return;
    std::vector<RankRowData> rows;
    std::ranges::transform(friendLeaderboard.currentLeaderboard, std::back_inserter(rows),
                           RankRowData::SetUpSimScoreFriend);
    // Has to come before SetRows, which takes the rows over. A single row, or none, brings the
    // note.
    Encourage(rows.size() > 1 ? "" : AloneNote());
    list->SetRows(std::move(rows));
}

// -- A plain statistic

void LeaderBoardManager::SetLeaderBoardNewStat(std::string newStat) {
    LogWarning("WARNING! SetLeaderBoardNewStat May Not Work Correctly with new Leaderboard: {}", newStat);
    currentStat = std::move(newStat);
    if (currentStat == PlayerStatistics::STAT_EVT_BEGIN_TIME) Look::SetTerm(*textStatRPHeader, "a_production");
    if (currentStat == PlayerStatistics::STAT_MISSION_FINAL) Look::SetTerm(*textStatRPHeader, "a_best_time");
    if (shownView == FRIENDS) DisplayLeaderboardFollowing();
}

void LeaderBoardManager::GetTopScores(int index) {
    _index = index;
    // Stays in the view shown, so the buttons around the list don't change.
    if (!ClearLeaderboardAndSetLoading(shownView)) return;
    BackendGateway::GetLeaderboardLegacy({currentStat, index, PAGE},
                                         ForThisView(&LeaderBoardManager::ShowStatisticPage));
}

// Only the board of research points shows rows. Any other statistic just tells the player's rank.
void LeaderBoardManager::ShowStatisticPage(const GetLeaderboardResult& result) {
    std::vector<RankRowData> rows;
    bool hasRows = currentStat == "rp" || currentStat == "rp_beta";
    for (const PlayerLeaderboardEntry& entry : result.Leaderboard) {
        if (HighScore::isPlayer(entry.PlayerId)) {
            // Positions count from 0: a player at position 0 has rank 1.
            HighScore::rank = entry.Position + 1;
            if (hasRows) _index = entry.Position;
        }
        if (hasRows) rows.push_back(RankRowData::SetupRPScore(entry));
    }
    list->SetRows(std::move(rows));
    // Judged by the answer and not by the rows: a statistic without rows leaves the list empty and
    // still counts as loaded.
    UpdateLoaderView(result.Leaderboard.empty() ? LoadState::NoResults : LoadState::Success);
}

}   // namespace game
