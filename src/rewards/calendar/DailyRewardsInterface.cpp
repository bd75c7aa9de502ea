/*
 * Builds the calendar panel and keeps it in step with a DailyRewards object, which holds the days
 * and decides what may be claimed. Load hands out the open panel or builds one, and from then on
 * UpdateUI copies the calendar's state into tiles and footer frame by frame, so a claim needs no
 * redraw of its own. A prize is taken in two ways: Claim pays it at once, while ShowDialogueChoice
 * puts an ad offer in between. Both close the panel afterwards, and its end is announced from
 * OnDestroy.
 */
#include "rewards/calendar/DailyRewardsInterface.h"

#include "boosts/offers/AdOffer.h"
#include "boosts/rules/ADController.h"
#include "core/AnalyticsNames.h"
#include "core/Constants.h"
#include "missions/kit/PrizePopup.h"
#include "rewards/calendar/Countdown.h"
#include "rewards/calendar/DailyRewardUI.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector2 TILE{106, 120};
constexpr float GAP = 10;
// Being negative, it can't be mistaken for a number of seconds, of which 0 is still a valid one in
// timeDue.
constexpr int PRIZE_WAITS = -1;   // in place of a time: the prize is due, but would bring nothing yet

SceneObject& AddGrid(SceneObject& parent, int columns) {
    SceneObject& days = AddRect(parent, "days").object();
    GridLayout& grid = days.Add<GridLayout>();
    grid.SetCellSize(TILE);
    grid.SetSpacing(GAP);
    grid.SetColumns(columns);
    return days;
}

}   // namespace

DailyRewardsInterface& DailyRewardsInterface::Load() { return Load(DailyRewards::instance()); }

// A panel that is closing no longer counts as open, so a press during its exit builds a new one
// and `open` moves on to that. If a panel is open, it comes back with the calendar it already has,
// and the argument is ignored.
DailyRewardsInterface& DailyRewardsInterface::Load(DailyRewards& calendar) {
    if (open && !open->IsClosing()) return *open;
    BuildScope building;
    // Four tiles and three gaps take 4 * 106 + 3 * 10 = 454, and with the 66 around them the panel
    // is 520 wide.
    open = AddPanel<DailyRewardsInterface>(ui().GetPanelContainer(), "Calendar", 4 * TILE.x + 3 * GAP + 66);
    // Has to be set before Build, which reads the schedule and the rewards from it.
    open->calendar = &calendar;
    open->startPoint = open->endPoint = ScreenEdge::Bottom;
    open->onlyGives = true;
    open->Build();
    return *open;
}

// If the panel isn't already closing, OnDestroy then drops the listeners of
// OnDailyRewardsPanelLeft without calling them.
void DailyRewardsInterface::KillForNanoAI() {
    if (open) open->object().Destroy();
}

void DailyRewardsInterface::Build() {
    Look::AddTitle(*panel, "ui_daily_reward");
    if (calendar->usesWeeklySchedule) AddWeek();
    else AddList();

    SceneObject& foot = Look::AddRow(*panel, "foot");
    foot.Get<HorizontalLayout>()->SetAlignment(CENTER);
    foot.Add<LayoutElement>().SetPreferredHeight(52);
    textTimeDue = Look::AddText(foot, "");
    timeDue = TextCache<int>([](int left) {
        return left >= 0 ? LocalizedUiText::Format("calendar_next", GetFormattedTime(left))
                         : LocalizedUiText::Get("time_flux_idle");
    });
    buttonClaim = Look::AddButton(foot, "ui_Claim", Look::MAIN, [this] { Claim(buttonClaim->object()); });
    buttonClaim->object().Get<LayoutElement>()->SetMin({180, LayoutElement::UNSET});
    // The choice that follows has its doubling at the right, too.
    buttonDouble = Look::AddButton(foot, "ui_daily_double", AD_COLOR, [this] { ShowDialogueChoice(); });
    buttonClose = Look::AddButton(foot, "w_close", Look::DISMISS, [this] { ClosePanel(); });
    if (Constants::mode() == APPLICATION_MODE::DEBUG) AddTestControls();
    cornerClose = Look::AddCloseButton(*panel, [this] { ClosePanel(); });
    // Sets texts and visibility now, so that the panel doesn't appear with its raw contents before
    // the first OnFrame.
    UpdateUI();
}

// Six days in two rows, and the seventh beside them, as high as both.
void DailyRewardsInterface::AddWeek() {
    SceneObject& week = Look::AddRow(*panel, "week", GAP);
    SceneObject& days = AddGrid(week, 3);
    for (int day = 1; day < DailyRewards::WEEK; ++day) AddDay(days, TILE);
    // The extra 10 make the week 338 + 10 + 116 = 464 wide, the same as the list's four columns
    // with their padding, 454 + 2 * 5.
    AddDay(week, {TILE.x + 10, 2 * TILE.y + GAP});
}

void DailyRewardsInterface::AddList() {
    SceneObject& list = Look::AddPanelList(*panel, "list");
    SceneObject& days = AddGrid(list, 4);
    days.Get<GridLayout>()->SetPadding(Margins::All(5));
    for (int day = 1; day <= calendar->DayCount(); ++day) AddDay(days, TILE);
    CallLater(*this, {}, [this, &list] {
        // Days count from 1 and the vector from 0, so the number of the last day taken is the
        // index of the day after it. With 28 tiles, 5 leads to the tile of day 6, and 28 wraps
        // round to the tile of day 1.
        auto& next = dailyRewardsUI[size_t(calendar->LastReward()) % dailyRewardsUI.size()];
        list.Parent()->Get<ScrollView>()->Show(RectOf(next->object()));
    }).InRealTime();
}

// The day follows from the number of tiles made so far, so the order of the calls sets the
// numbering. The handler is made before its tile exists, which is why it keeps the index and looks
// the tile up when pressed.
void DailyRewardsInterface::AddDay(SceneObject& parent, Vector2 size) {
    size_t index = dailyRewardsUI.size();
    auto claim = [this, index] { Claim(dailyRewardsUI[index]->object()); };
    dailyRewardsUI.emplace_back(DailyRewardUI::Add(parent, int(index) + 1, size, claim));
}

// The first two buttons push the calendar's debugTime forward by a day or an hour. The panel needs
// no call for this, as UpdateUI reads the calendar again in the next frame.
void DailyRewardsInterface::AddTestControls() {
    SceneObject& row = Look::AddRow(*panel, "testing", 6);
    Look::AddButton(row, "+1d", Look::DISMISS, [this] { calendar->debugTime += Duration::Seconds(86400); });
    Look::AddButton(row, "+1h", Look::DISMISS, [this] { calendar->debugTime += Duration::Seconds(3600); });
    Look::AddButton(row, "Reset", Look::DISMISS, [this] { calendar->Reset(); });
    Look::AddButton(row, "Reload", Look::DISMISS, [this] { UIManager::LoadSceneGeneric(scene().Name()); });
    Look::AddButton(row, "Shark", Look::DISMISS, Grants::GiveShark);
}

void DailyRewardsInterface::UpdateUI() {
    // While the panel leaves, it keeps the week from which the player has claimed.
    if (IsClosing()) return;
    // Comes before the reads below, since it may change what they return.
    calendar->CheckRewards();
    for (int day = 1; auto& tile : dailyRewardsUI) {
        tile->Show(calendar->GetReward(day), calendar->StateOf(day));
        ++day;
    }
    bool readyToClaim = calendar->AvailableReward() > 0;
    buttonClaim->object().SetActive(readyToClaim);
    // The test of readyToClaim stands first so that GetReward isn't asked for day 0, which has no
    // tile.
    buttonDouble->object().SetActive(readyToClaim && calendar->GetReward(calendar->AvailableReward()).CanDouble() &&
                                     CanWatchAd());
    // On the weekly schedule the footer has no closing button, and the one in the corner serves
    // instead.
    buttonClose->object().SetActive(!readyToClaim && !calendar->usesWeeklySchedule);
    textTimeDue->object().SetActive(!readyToClaim);
    if (readyToClaim) return;
    Duration left = calendar->GetTimeDifference();
    // Reached with nothing to claim. If the time is up all the same, the idle text takes the place
    // of a countdown.
    timeDue.UpdateText(*textTimeDue, left > Duration() ? SecondsLeft(left) : PRIZE_WAITS);
}

// Claims the day that is due, whichever tile was pressed; `from` just gives the place on the
// screen that goes with the payment.
void DailyRewardsInterface::Claim(SceneObject& from) {
    // Copied before the claim, because AvailableReward may answer differently once the prize is
    // paid.
    DailyRewardEntry prize = calendar->GetReward(calendar->AvailableReward());
    if (!calendar->ClaimPrize(false, RectOf(from).AreaOnScreen().Center())) return;
    ClosePanel();
    // A kind without a text on its use gets no popup; the claim itself is already done.
    std::string use = PrizePopup::UseOf(prize.kind);
    if (use.empty()) return;
    PrizePopup::Show({.header = "ui_daily_reward",
                      .rewardIcon = DailyRewardUI::PictureOf(prize),
                      .amount = DailyRewardUI::TextOf(prize),
                      .note = use});
}

void DailyRewardsInterface::ShowDialogueChoice() {
    // Makes the handler for one answer. The calendar is captured apart from the panel, so the
    // prize is still paid if the panel has gone by then; `self` is tested for that reason.
    auto claim = [calendar = calendar, self = Ref(this)](bool doubled) {
        return [=] {
            calendar->ClaimPrize(doubled);
            if (self) self->ClosePanel();
        };
    };
    std::string doubling = "<sprite=15> " + LocalizedUiText::Get("ui_doubleClaim");
    // Outside zh-CN the button has two lines, with the name of the doubling above the icon and its
    // short text.
    if (localization().Code() != "zh-CN") doubling = LocalizedUiText::Get("ui_daily_double") + "\n" + doubling;
    DailyRewardEntry prize = calendar->GetReward(calendar->AvailableReward());
    ShowAdOffer({.name = AnalyticsNames::CUBE_DAILY_REWARD,
                 .panel = {.headerText = "ui_daily_reward",
                           .subheaderText = DailyRewardUI::TextOf(prize),
                           .sprite = DailyRewardUI::PictureOf(prize),
                           .spriteHeight = 100,
                           .pause = false},
                 .collect = {"ui_Claim", claim(false)},
                 .watch = {doubling, claim(true)},
                 .onClosedEarly = claim(true)});
}

// With nothing to claim, confirming does the same as cancelling and closes the panel.
UIButtonBase* DailyRewardsInterface::GetOKButton() const {
    return buttonClaim->object().IsActive() ? buttonClaim.Get() : GetCancelButton();
}

Control* DailyRewardsInterface::MainControl() const { return GetOKButton()->Button(); }

void DailyRewardsInterface::OnEnable() {
    UIBasePanel::OnEnable();
    QuillModalDialogManager::RegisterDialog(this);
}

// Undoes OnEnable in reverse order, so the dialog is unregistered before the base class is
// disabled.
void DailyRewardsInterface::OnDisable() {
    QuillModalDialogManager::UnregisterDialog(this);
    UIBasePanel::OnDisable();
}

// Listeners are called if the panel was closed, but not if it was destroyed in another way, such
// as with its scene. They are dropped in both cases, so whoever wants the next panel's end must
// connect again.
void DailyRewardsInterface::OnDestroy() {
    if (IsClosing()) OnDailyRewardsPanelLeft.Raise();
    OnDailyRewardsPanelLeft.DisconnectAll();
}

}   // namespace game
