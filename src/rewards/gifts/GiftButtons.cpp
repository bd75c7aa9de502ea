/*
 * Adds two buttons to a row, which show while something waits for the player: gifts kept in the
 * backend's statistics, and groups of rewards for an older save. Gift_button sends a claim when
 * pressed and shows the gift after Claims::OnPaid has reported it. MiscRewardButton needs no such
 * answer: it shows a group at once, grants it when the player agrees and goes on to the next. Both
 * components live on the row, not on the button they hide, and get that button from
 * AddWaitingButton.
 */
#include "rewards/gifts/GiftButtons.h"

#include "engine/render/Screen.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/Claims.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "presentation/effects/light/Pulses.h"
#include "rewards/gifts/RewardFlight.h"
#include "rewards/rules/MiscRewardManager.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

namespace {

constexpr const char* BOX_OF_CUBES = "sprites/altsheet/cube_gift_box_glow";

// The button must have a descendant named "icon". White lets the picture show in its own colours.
void ShowIcon(SceneObject& button, const char* picture) {
    Image& icon = *button.FindDescendant("icon")->Get<Image>();
    icon.SetSprite(FindSprite(picture));
    icon.SetColor(WHITE);
}

UIButtonBase& AddWaitingButton(SceneObject& row, const char* name, const char* term, std::function<void()> action) {
    UIButtonBase& button = Look::AddIconButton(row, name, nullptr, std::move(action));
    ShowIcon(button.object(), BOX_OF_CUBES);
    AddHoverName(button.object(), term);
    Image& bar = Look::AddBar(button.object().Child(0), Look::HIGHLIGHT, 4);
    // AddBar returns the filling, so it is the parent, the whole bar, that is moved into place.
    RectOf(*bar.object().Parent()).PlaceAt(BOTTOM, {0, 4}, {30, 4});
    // The bar measures nothing here; it stays full and pulses to draw the eye.
    bar.SetFillAmount(1);
    bar.object().Add<PulseUIImage>();
    ScaleTo(button.object(), 1.04f, 0.8_s).Ease(InOutSine).PingPong();
    return button;
}

// -- Gifts of the service

// A gift waits in a statistic of the player, and comes with a letter.
struct ServiceGift {
    // Names the statistic to read and is also the key by which OnPaid finds the gift again.
    const char* statistic;
    Reward::Kind kind;
    const char *header, *body, *picture;
};
// The order is a ranking, as WaitingGift takes the first entry with an amount: if both kinds wait,
// Varadodiz go before Logits.
constexpr ServiceGift GIFTS[] = {
    {PlayerStatistics::STAT_GIFT_VARADODIZ, Reward::Kind::Varadodiz, "w_giftcube_header", "w_giftcube_body",
     BOX_OF_CUBES},
    {PlayerStatistics::STAT_GIFT_LOGIT, Reward::Kind::Logits, "w_giftlogit_header", "w_giftlogit_body",
     "sprites/altsheet/logit_gift_glow"},
};

// A statistic that isn't found counts as 0, so no gift waits before the statistics are there.
int AmountOf(const ServiceGift& gift) {
    const StatisticValue* held = PlayerStatistics::FindStatByName(gift.statistic);
    return held ? held->Value : 0;
}

const ServiceGift* WaitingGift() {
    auto waiting = std::ranges::find_if(GIFTS, [](const ServiceGift& gift) { return AmountOf(gift) > 0; });
    return waiting == std::end(GIFTS) ? nullptr : waiting;
}

void ShowGift(const ServiceGift& gift, int amount) {
    if (gift.kind == Reward::Kind::Varadodiz) {
        // Limits the icons, not the gift: for 500 Varadodiz 60 icons fly, while the text says 500.
        constexpr int MOST_ICONS = 60;
        CallLater(ui(), 0.1_s, [kind = gift.kind, icons = std::min(amount, MOST_ICONS)] {
            LetFly(kind, icons, screen().Center(), {.spawnDuration = 0.1_s, .arcStrength = 200});
        }).InRealTime();
    }
    ui().ShowDecisionPanel({.headerText = gift.header,
                            .bodyText = Format(gift.body, amount),
                            .spriteURL = gift.picture,
                            .spriteHeight = 100,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_collect", .placeInRow = true}},
                            .dismissOnBackgroundTouch = true});
}

// This component sits on the row, since the button is hidden most of the time.
class Gift_button final : public Component {
public:
    void OnCreate() override {
        button = AddWaitingButton(object(), "gift", "gift_waits", [this] { ButtonPressed(); }).object();
        // New statistics can bring a gift at any time, so the button is checked again after a
        // sync.
        PlayerStatistics::OnSynced.Connect(this, [this] {
            for (const ServiceGift& gift : GIFTS)
                if (AmountOf(gift) > 0)
                    LogInfo("Detected {} Gift! {}", gift.kind == Reward::Kind::Varadodiz ? "Varadodiz" : "Logit",
                            AmountOf(gift));
            Refresh();
        });
        Claims::OnPaid.Connect(this, [this](const Gift& paid) {
            // Payments for other keys come through the same event and are passed over here.
            auto gift = std::ranges::find(GIFTS, paid.key, &ServiceGift::statistic);
            if (gift == std::end(GIFTS)) return;
            // Shows the amount that was paid, which may differ from the one read at the press.
            ShowGift(*gift, paid.amount);
            // Has to be cleared before Refresh, which otherwise keeps the button hidden. If the
            // other kind of gift waits too, the button comes back at once.
            isClaiming = false;
            Refresh();
        });
        // Covers statistics that were read before this component connected to OnSynced.
        Refresh();
    }

private:
    // While a claim is under way the button stays hidden, so the same gift can't be claimed twice,
    // even if a sync still reports the old amount.
    void Refresh() {
        const ServiceGift* gift = isClaiming ? nullptr : WaitingGift();
        button->SetActive(gift);
        if (gift) ShowIcon(*button, gift->picture);
    }

    void ButtonPressed() {
        const ServiceGift* gift = WaitingGift();
        if (!gift) return LogError("No items to gift");
        // Set before the claim is sent, since its failure handler sets it back.
        isClaiming = true;
        Refresh();
        auto failed = [this](const BackendError& error) {
            error.Log("Failed to update gift cubes: ");
            isClaiming = false;   // the button comes back when the statistics are next read
        };
        Claims::Claim({Gift::Mark::Statistic, gift->statistic, gift->kind, AmountOf(*gift)}, {this, {}, failed});
    }

    Ref<SceneObject> button;
    bool isClaiming = false;
};

// -- Thanks for an older save

void AddRewardRow(SceneObject& parent, const MiscRewardManager::RewardItem& reward) {
    const ItemInfo& item = ItemInfo::FindItem(reward.id);
    std::string name = reward.type == MiscRewardManager::RewardType::ACH ? Format("w_ach_desc", item.DisplayName())
                       : reward.id == "a_neutrino_relic"_id              ? Get("a_neutrino_relic_unlock")
                                                                         : item.DisplayName();
    // An empty prerequisite means there is nothing to say about how the reward was earned, so the
    // row's note is hidden.
    bool wasEarned = !reward.prerequisite.empty();
    Look::AddStoreRow(parent, name, wasEarned ? Format("w_unlocked_prereq", Get(reward.prerequisite)) : "", item.icon())
        .note.object()
        .SetActive(wasEarned);
}

class MiscRewardButton final : public Component {
public:
    void OnCreate() override {
        button = AddWaitingButton(object(), "thanks", "thanks_wait", [this] { DispenseReward(); }).object();
        // The indicator reads groupCount through this function, so UpdateButtonVisibility just has
        // to keep the number current.
        AddIndicator(*button, [this] { return groupCount; }, [] { return true; });
        UpdateButtonVisibility();
    }

private:
    void UpdateButtonVisibility() {
        groupCount = int(MiscRewardManager::Waiting().size());
        button->SetActive(groupCount > 0);
    }

    // Shows one group at a time, the first that waits. The claim's handler calls this again, so
    // the panels follow one another until none is left.
    void DispenseReward() {
        std::vector<MiscRewardManager::RewardGroup> waiting = MiscRewardManager::Waiting();
        if (waiting.empty()) return;
        const MiscRewardManager::RewardGroup& group = waiting.front();
        // Borrows the group from the local list `waiting`, while `claim` below is run after this
        // function has returned and so keeps a copy.
        auto rows = [&](SceneObject& panel) -> SceneObject& {
            SceneObject& column = Look::AddColumn(panel, "rewards");
            for (const auto& reward : group.items) AddRewardRow(column, reward);
            return column;
        };
        // The grant has to come first, because both calls after it ask Waiting anew and would
        // otherwise meet the same group again.
        auto claim = [this, group] {
            MiscRewardManager::GrantGroupRewards(group);
            UpdateButtonVisibility();
            DispenseReward();
        };
        ui().ShowDecisionPanel({.headerText = fmt::format("rb_{}_title", group.groupId),
                                .bodyText = fmt::format("rb_{}_desc", group.groupId),
                                .buttonParams = {AnswerButton(Look::MAIN, "w_claim_prizes", claim)},
                                .objParams = {{.made = {"rewards", rows}}},
                                .pause = false});
    }

    Ref<SceneObject> button;
    int groupCount = 0;
};

}   // namespace

// The components make their buttons in OnCreate, so the gift's button is added ahead of the one
// for thanks.
void AddGiftButtons(SceneObject& row) {
    row.Add<Gift_button>();
    row.Add<MiscRewardButton>();
}

}   // namespace game
