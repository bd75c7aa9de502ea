/*
 * Shows what an event pays as a row of boxes, under a heading and, for a player under way, a
 * mission count and a bar. AddTo builds the fixed parts once and leaves the boxes to
 * UpdateRewardUI, which runs when the strip is enabled and again whenever `untilLook` has run
 * down. Each update writes the texts and the bar anew, but replaces the boxes only if the rewards
 * or the number of collected groups have changed since the last one.
 */
#include "events/hub/RewardStrip.h"

#include "events/hub/EventLook.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "missions/kit/MissionRow.h"
#include "text/LocalizedExplorationText.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

using enum PossibleRewards::RewardType;

LTE_Possible_Reward_UI& LTE_Possible_Reward_UI::AddTo(SceneObject& column, const LTEData& event, bool inProgress) {
    SceneObject& object = Look::AddColumn(column, "rewards", 6);
    return object.Add<LTE_Possible_Reward_UI>([&](LTE_Possible_Reward_UI& strip) {
        // Only the address is kept, so the event's data must outlive the strip.
        strip.event = &event;
        strip.inProgress = inProgress;
        SceneObject& head = Look::AddRow(object, "head");
        strip.heading = &Look::AddPlain(head, Look::NOTE_SIZE, Look::NOTE);
        strip.heading->object().GetOrAdd<LayoutElement>().SetFlexible({1, -1});
        strip.missionProgressText = &Look::AddPlain(head, Look::NOTE_SIZE, Look::TEXT);
        Look::RunAsRead(head);
        strip.bar = &DividedBar::AddTo(object, event.accent);
        strip.bar->object().SetActive(inProgress);
        strip.boxes = &AddRect(object, "boxes").object();
        GridLayout& grid = strip.boxes->Add<GridLayout>();
        grid.SetCellSize({54, 58});
        grid.SetSpacing(5);
    });
}

// Outside the event only the language can change what is shown, so the row is checked seldom.
void LTE_Possible_Reward_UI::OnFixedStep() {
    untilLook -= Clocks::FIXED_STEP;
    if (untilLook <= 0) UpdateRewardUI();
}

void LTE_Possible_Reward_UI::UpdateRewardUI() {
    // Reset here and not in OnFixedStep, so that an update from OnEnable starts the wait anew as
    // well.
    untilLook = 1;
    PossibleRewards rewards = PossibleRewards::Of(*event, inProgress);
    // Level 1 counts as ordinary progress; the challenge heading and its colour begin at level 2.
    bool isChallenge = inProgress && EventRun::ChallengeLevel() > 1;
    heading->SetText(isChallenge ? LocalizedExplorationText::ChallengeProgress(EventRun::ChallengeLevel())
                                 : LocalizedUiText::Get(inProgress ? "w_progress" : "w_possible"));
    heading->SetColor(isChallenge ? Look::ENTROPY : Look::NOTE);
    // With 3 of 12 missions done this reads "3/12".
    missionProgressText->SetText(inProgress ? fmt::format("{}/{}", rewards.completedMissions, rewards.totalMissions)
                                            : "");
    bar->Show(rewards.completedMissions, rewards.collectedMissions, rewards.totalMissions);
    // During a challenge the boxes are only hidden. The code below still keeps them up to date.
    boxes->SetActive(!isChallenge);

    std::pair now(rewards.rewardList, rewards.collectedMissions);
    // Stores the new state and compares the old one in a single step. On the first call `shown` is
    // empty and so equals no pair, which makes sure the boxes are built.
    if (std::exchange(shown, now) == now) return;
    for (const auto& box : boxes->Children()) box->SetActive(false), box->Destroy();
    for (size_t i = 0; i < rewards.rewardList.size(); ++i) AddBox(rewards.rewardList[i], i + 1);
}

void LTE_Possible_Reward_UI::AddBox(const PossibleRewards::Reward& reward, size_t place) {
    // For a badge `amt` is the id of an item, for other rewards it is the amount as text.
    const ItemInfo* badge = reward.reward == BADGE ? &ItemInfo::FindItem(reward.amt) : nullptr;
    const Sprite* icon = Reward::Of(KindOf(reward.reward)).Icon(badge ? reward.amt : "");
    // A badge whose cutscene has not been shown stays a secret: its icon is faint, here and in the
    // popup, and a "?" lies over it.
    bool isSecret = badge && !badge->didShowCutscene;
    Color ink = isSecret ? Look::NOTE.WithAlpha(0.3f) : WHITE;
    // Captures by value, because `reward` refers to a list that is gone once UpdateRewardUI
    // returns.
    auto showPopup = [=] {
        const char* words = reward.reward == BADGE    ? "lte_earn_badge"
                            : reward.reward == RIDUVI ? "lte_earn_cubes"
                                                      : "lte_earn_logits";
        ui().ShowDecisionPanel({.headerText = "lte_reward",
                                .bodyText = LocalizedUiText::Format(words, reward.amt),
                                .sprite = icon,
                                .spriteColor = ink,
                                .spriteHeight = 210,
                                .pause = false,
                                .showCloseButton = true,
                                .dismissOnBackgroundTouch = true});
    };
    SceneObject& box = AddRect(*boxes, fmt::format("reward {}", place)).object();
    box.Add<Image>().SetStyle(Look::RowGlass());
    Look::MakePressable(box, showPopup);
    AddHoverName(box, "lte_reward");
    // A badge fills the middle of its box. Other icons are smaller and sit 8 higher, which leaves
    // room for the amount 17 below the centre.
    Look::AddIcon(box, icon, 40, ink).rect().PlaceAt(CENTER, {0, badge ? 0 : 8}, Vector2(badge ? 42 : 26));
    // A badge that is no secret is told by its icon alone and needs no text.
    if (badge && !isSecret) return;
    Label& text = EventLook::Centered(Look::AddPlain(box, badge ? 22 : 13, Look::TEXT, true));
    text.SetText(badge ? "?" : reward.amt);
    text.rect().PlaceAt(CENTER, {0, badge ? 0 : -17}, {52, badge ? 28 : 18});
}

}   // namespace game
