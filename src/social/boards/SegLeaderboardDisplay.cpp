#include "social/boards/SegLeaderboardDisplay.h"

#include "core/CurrencyType.h"
#include "events/rules/EventSchedule.h"
#include "social/boards/RankList.h"
#include "social/prizes/PrizeWidgets.h"
#include "social/profile/NamePanels.h"
#include "social/profile/ProfileLook.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/profile/Friends.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

namespace game {

using namespace engine;
using namespace ProfileLook;
using LocalizedUiText::Format;

namespace {

constexpr Color MY_RANK = Color::Hex(0x12705f);

SegmentedLeaderboardManager& Manager() { return *SegmentedLeaderboardManager::instance(); }

UIDecisionPanelObjectParams Board(bool eventIsDone) {
    auto make = [eventIsDone](SceneObject& parent) -> SceneObject& {
        SceneObject& column = Look::AddColumn(parent, "SegmentedLeaderBoard", 8);
        column.Add<LayoutElement>().SetFlexible({1, 1});
        return column.Add<SegLeaderboardDisplay>([&](SegLeaderboardDisplay& made) { made.eventIsDone = eventIsDone; })
            .object();
    };
    return {.made = {"ui/SegmentedLeaderBoard", make}, .siblingOrder = 3};
}

SceneObject& AddPlate(SceneObject& list, std::string name, bool isMine) {
    SceneObject& row = Look::AddRow(list, std::move(name), 10);
    row.Get<HorizontalLayout>()->SetPadding({.left = 12, .right = 12, .top = 6, .bottom = 6});
    Image& box = row.Add<Image>();
    box.SetStyle(Look::RowGlass());
    if (isMine) SetFace(box, MY_RANK);
    return row;
}

void AddSegLeaderboardRow(SceneObject& list, const SegLeaderboardRankGroup& segment, bool isMine) {
    SceneObject& row = AddPlate(list, segment.translationId, isMine);
    if (const Sprite* badge = FindSprite("ui/boards/" + segment.id)) Look::AddIcon(row, badge, 34);
    Label& name = Look::AddName(row, segment.translationId);
    TakeRest(name.object());
    if (isMine) name.SetColor(WHITE);
    for (const PrizeCardData& part : PrizeSegments::Contents(segment)) AddRewardBox(row, part);
    Look::RunAsRead(row);
}

SceneObject& AddPage(SceneObject& parent, std::string name) {
    SceneObject& page = Look::AddColumn(parent, std::move(name), 8);
    page.Add<LayoutElement>().SetFlexible({1, 1});
    return page;
}

}   // namespace

void SegLeaderboardDisplay::ShowRunningEvent() {
    ui().ShowFullScreenPanel({.headerText = "seg_leaderboard",
                              .subheaderText = Format("seg_ends_in", LteServer::getTimeLeftString()),
                              .footerText = "seg_leaderboard_will_be_claimed",
                              .objParams = {Board(false)},
                              .pause = false,
                              .showCloseButton = true,
                              .layoutSpacing = 8,
                              .bodyFlexibleHeight = 20});
}

void SegLeaderboardDisplay::ShowFinalResults(std::function<void()> claim) {
    ui().ShowFullScreenPanel({.headerText = "seg_leaderboard_results",
                              .subheaderText = "seg_final_results",
                              .buttonParams = {AnswerButton(Look::MAIN, "seg_claim_rewards", std::move(claim))},
                              .objParams = {Board(true)},
                              .pause = false,
                              .layoutSpacing = 8,
                              .bodyFlexibleHeight = 20});
}

void SegLeaderboardDisplay::OnCreate() {
    SceneObject& tabs = Look::AddRow(object(), "tabs");
    cohortButton = &AddWideTab(tabs, "seg_tab_prizes", [this] { ShowTab(false); });
    friendsButton = &AddWideTab(tabs, "w_tab_friends", [this] { ShowTab(true); });

    cohortPage = &AddPage(object(), "prizes");
    if (!eventIsDone) AddCentredNote(*cohortPage, Format("seg_info_header", eventCurrencyText));
    segments = &Look::AddList(*cohortPage, "segments", 6);
    segments->Parent()->Add<LayoutElement>().SetPreferredHeight(0).SetFlexible({1, 1});
    AddSegments(*segments);
    if (Manager().myInfo) AddCentredNote(*cohortPage, Format("seg_division", Manager().myInfo->group_id));

    friendsPage = &AddPage(object(), "friends");
    friendsList = &RankList::AddTo(*friendsPage);
    friendsNote = &AddCentredNote(*friendsList->footer, "w_loading");
    if (!eventIsDone) Look::AddButton(*friendsPage, "a_add_friend", Look::MAIN, AddAFriendPopup::Show);
    for (Event<>* change : {&Friends::OnFollowSuccess, &Friends::OnUnfollowSuccess})
        change->Connect(this, [this] { PullFriends(); });
    ShowTab(false);
}

void SegLeaderboardDisplay::OnStart() {
    segments->Parent()->Get<ScrollView>()->SetNormalizedPosition({0, scrollPosition});
}

void SegLeaderboardDisplay::AddSegments(SceneObject& list) {
    const std::vector<SegLeaderboardRankGroup>& all = PrizeSegments::segments();
    for (size_t i = 0; i < all.size(); ++i) {
        bool isMine = &all[i] == &Manager().myRankGroup();
        if (isMine && i > 0) AddNextRankNote(list, all[i - 1]);
        AddSegLeaderboardRow(list, all[i], isMine);
        if (!isMine) continue;
        AddMyPosition(list);
        if (all.size() > 1) scrollPosition = 1 - float(i) / float(all.size() - 1);
    }
}

void SegLeaderboardDisplay::AddNextRankNote(SceneObject& list, const SegLeaderboardRankGroup& better) const {
    size_t last = size_t(better.breakPoint - 1);
    if (!Manager().myInfo || last >= Manager().cohort.size()) return;
    int missing = Manager().cohort[last].score - Manager().myInfo->score;
    if (missing < 1) return;
    std::string note =
        Format(eventIsDone ? "seg_score_away" : "seg_increase_score", fmt::format("{} {}", eventCurrencyText, missing),
               LocalizedUiText::Get(better.translationId));
    AddCentredNote(list, eventIsDone ? note : "<sprite name=EmojiTwo_34>  " + note).object().name = "next segment";
}

void SegLeaderboardDisplay::AddMyPosition(SceneObject& list) const {
    const std::optional<SegLeaderboardPlayerInfo>& me = Manager().myInfo;
    if (!me) return;
    SceneObject& marker = AddPlate(list, "my position", true);
    Label& curPositionText = Look::AddPlain(marker, 17, WHITE, true);
    curPositionText.SetText(Format(eventIsDone ? "seg_your_rank" : "seg_current_rank", me->sorted_rank));
    TakeRest(curPositionText.object());
    Look::AddPlain(marker, 20, WHITE, true).SetText(fmt::format("{} {}", eventCurrencyText, me->score));
    Look::RunAsRead(marker);
}

void SegLeaderboardDisplay::ShowTab(bool isFriends) {
    using enum FriendLeaderboardManager::State;
    cohortPage->SetActive(!isFriends);
    friendsPage->SetActive(isFriends);
    cohortButton->SetActiveMenuItem(!isFriends);
    friendsButton->SetActiveMenuItem(isFriends);
    if (isFriends && (friendLeaderboardManager.state == NOT_READY || friendLeaderboardManager.state == ERROR))
        PullFriends();
}

void SegLeaderboardDisplay::PullFriends() {
    friendsList->SetRows({});
    Look::SetTerm(*friendsNote, "w_loading");
    std::string board = eventIsDone ? Manager().boardName : SegmentedLeaderboardManager::GetCurrentBoardName();
    friendLeaderboardManager.PullScores(board + "_global", [this] { PopulateFriendsBoard(); });
}

void SegLeaderboardDisplay::PopulateFriendsBoard() {
    std::vector<RankRowData> rows;
    std::ranges::transform(friendLeaderboardManager.friends, std::back_inserter(rows),
                           RankRowData::SetupLeaderboardDisplay);
    bool hasFailed = friendLeaderboardManager.state == FriendLeaderboardManager::State::ERROR;
    Look::SetTerm(*friendsNote, hasFailed ? "w_board_failed" : rows.size() > 1 ? "" : AloneNote());
    friendsList->SetRows(std::move(rows));
}

// -- On the HUD

void SegmentedLeaderboardButtonDisplay::AddTo(SceneObject& row) {
    row.Add<SegmentedLeaderboardButtonDisplay>([&](SegmentedLeaderboardButtonDisplay& made) {
        made.holder = &Look::AddRowButton(row, "Event board", SegLeaderboardDisplay::ShowRunningEvent).object();
        SceneObject& face = made.holder->Child(0);
        Look::AddIcon(face, FindSprite("ui/boards/podium"), 28, Look::HIGHLIGHT);
        made.txtRank = &Look::AddPlain(face, 17, Look::TEXT, true);
        made.txtRank->SetText("-");
        made.loadingIcon = &AddSpinner(face, 16);
        made.holder->SetActive(false);
        UIPopupManager::SetTarget(CurrencyType::EVENT, RectOf(*made.holder));
    });
}

void SegmentedLeaderboardButtonDisplay::OnFrame() {
    const SegmentedLeaderboardManager& manager = Manager();
    holder->SetActive(manager.myInfo.has_value());
    loadingIcon->SetActive(manager.state == SegmentedLeaderboardManager::State::PULLING_SCORES);
    if (manager.myInfo && manager.IsReady() &&
        std::exchange(shownRank, manager.myInfo->sorted_rank) != manager.myInfo->sorted_rank)
        txtRank->SetText(fmt::to_string(shownRank));
}

}   // namespace game
