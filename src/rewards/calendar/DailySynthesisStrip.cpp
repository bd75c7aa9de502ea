/*
 * Draws the week of the daily synthesis and carries out its claim. DailyRiduviUI asks the rules in
 * DailyRiduviManager for the day and its readiness frame by frame, and repaints the days when that
 * pair changes. A press on its button leads to ClaimDailyReward, which makes an ad offer, and the
 * answers end in Collect, where the payment is made and then shown. Nothing calls back to the
 * strip after a claim: it notices the new state in its next frame.
 */
#include "rewards/calendar/DailySynthesisStrip.h"

#include "boosts/offers/AdOffer.h"
#include "boosts/rules/ADController.h"
#include "engine/render/Screen.h"
#include "presentation/audio/AudioController.h"
#include "rewards/calendar/Countdown.h"
#include "rewards/gifts/RewardFlight.h"
#include "rewards/rules/DailySynthesis.h"
#include "rewards/rules/Reward.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using Strip = DailyRiduviManager;

namespace {

// The column is built by a callback that outlives this call, so the amount and the flag are
// captured by value.
UIDecisionPanelObjectParams Prize(int numCubes, bool adWatchAvail) {
    return {.made = {"ui/DailyRiduviRewardUI", [=](SceneObject& panel) -> SceneObject& {
                         return AddDailyRiduviReward(panel, numCubes, adWatchAvail);
                     }}};
}

// Pays first and celebrates afterwards. If the rules pay 0, there is neither a flight nor a panel.
void Collect(bool doubled) {
    int paid = Strip::Collect(doubled);
    if (paid == 0) return;
    // Withhold returns a function for the paid amount, which is called just as the icons set out,
    // so that the bank's display goes with the flight and not with the earlier payment.
    auto showPaid = [paid, count = BankGroupUI::Withhold(CurrencyType::PREMIUM, paid)] {
        AudioController::getSingleton().PlaySfx("VaradodizPurchase"_sound);
        count();
        // The first duration grows with the amount: 10 pieces give 0.04 s * 10 = 0.4 s.
        LetFly(Reward::Kind::Varadodiz, paid, screen().Center(), {0.04_s * paid, 0.8_s, 150, 20});
    };
    if (!doubled) return showPaid();
    // After doubling, the panel tells the amount first, and its dismissal starts the flight. Prize
    // gets false here, since a hint at the doubling would come too late.
    ui().ShowDecisionPanel({.headerText = "daily_synthesis_claim_double",
                            .buttonParams = {{.color = Look::MAIN, .text = "w_collect", .placeInRow = true}},
                            .objParams = {Prize(paid, false)},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true,
                            .onDismiss = showPaid});
}

// The amount is looked up at the press, so the offer shows the day that is current then. The hint
// at an interlude appears if an ad can be watched.
void ClaimDailyReward() {
    ShowAdOffer({.name = "daily_synthesis",
                 .panel = {.headerText = "ui_Claim",
                           .objParams = {Prize(Strip::AwardOf(Strip::DayOfTheWeek()), CanWatchAd())},
                           .pause = false,
                           .showCloseButton = true,
                           .dismissOnBackgroundTouch = true},
                 .collect = {"w_collect_now", [] { Collect(false); }},
                 .watch = {Format("daily_synthesis_double_ad", "<sprite=15>"), [] { Collect(true); }},
                 .onClosedEarly = [] { Collect(true); }});
}

// The widgets of one day and their look in its three states. Days count from 0 here, while the
// object's name counts from 1.
struct DailyRiduviDayUI {
    enum class State { Claimed, Ready, Future };

    Ref<Image> lens, cube, check, connector;   // the connector leads to the day before, once this day has come
    Ref<Label> amount;

    DailyRiduviDayUI(SceneObject& row, int day) {
        SceneObject& place = AddRect(row, fmt::format("synthesis {}", day + 1)).object();
        place.Add<LayoutElement>().SetPreferred({44, 68}).SetFlexible({1, 0});
        // The anchors span from the middle of the day before to the middle of this one, which
        // relies on places of equal width without spacing.
        connector = AddRect(place, "connector").SetAnchors({-0.5f, 1}, TOP).object().Add<Image>();
        // Taking 42 off the width leaves 21 free at both ends, just more than the radius of 20 of
        // an ordinary lens. The height of -24 is that of the lens's centre.
        connector->rect().SetAnchoredPosition({0, -24}).SetSizeDelta({-42, 2});
        connector->object().SetActive(day > 0);
        float size = day == Strip::WEEK - 1 ? 46 : 40;
        lens = Look::AddLens(place, "lens", Reward::Of(Reward::Kind::Varadodiz).Icon(), Look::HIGHLIGHT, size);
        lens->rect().SetAnchors(TOP).SetAnchoredPosition({0, -24});
        // Relies on AddLens making the picture the first child of the lens.
        cube = lens->object().Child(0).Get<Image>();
        check = Look::AddIcon(lens->object(), FindSprite("ui/icons/check"), 18, Look::LIFE);
        amount = Look::AddNote(place, fmt::format("×{}", Strip::AwardOf(day)));
        amount->rect().PlaceAt(BOTTOM, {0, 0}, {44, 18});
        Look::Align(*amount, TextAlign::Center);
    }

    void Show(State state) const {
        Color ring = state == State::Future ? Look::NOTE.WithAlpha(0.35f) : Look::HIGHLIGHT;
        // A copy is changed and set back, so the parts of the style not named here stay as AddLens
        // made them.
        ImageStyle style = lens->Style();
        style.border = ring;
        style.glow = ring.WithAlpha(state == State::Ready ? 0.6f : 0);
        lens->SetStyle(style);
        connector->SetColor(ring);
        connector->SetEnabled(state != State::Future);
        // The cube and the check share the middle of the lens, so one gives way to the other.
        cube->object().SetActive(state != State::Claimed);
        cube->SetColor(WHITE.WithAlpha(state == State::Ready ? 1 : 0.35f));
        check->object().SetActive(state == State::Claimed);
        amount->SetColor(state == State::Ready ? Look::HIGHLIGHT : Look::NOTE);
    }
};

class DailyRiduviUI final : public Component {
public:
    std::vector<DailyRiduviDayUI> days;
    Ref<Label> timeRemainingText;
    Ref<UIButtonBase> freeRewardBut;

    // Day -1 matches no real day, so OnFrame is sure to repaint. It also forgets the day seen
    // before, and with it the finished week that OnFrame may have kept on show.
    void OnEnable() override {
        shown = {-1, false};
        OnFrame();
    }
    void OnFrame() override {
        Strip::Init();
        std::pair now(Strip::DayOfTheWeek(), Strip::isDailyRewardAvail());
        auto [today, isReady] = now;
        // Runs before the early return, since the seconds go on while day and readiness stay the
        // same. The -1 stands for a prize that is ready.
        timeRemaining.UpdateText(*timeRemainingText, isReady ? -1 : SecondsLeft(Strip::TimeLeft()));
        std::pair before = std::exchange(shown, now);
        if (before == now) return;
        // Whoever collects the last day sees the whole week claimed. The next week shows when they come back.
        int claimed = today == 0 && before.first == Strip::WEEK - 1 ? Strip::WEEK : today;
        using enum DailyRiduviDayUI::State;
        // With today at 2 and a prize ready, days 0 and 1 are claimed, 2 is ready and the rest lie
        // ahead. When the last day is collected, today goes from 6 to 0 and `claimed` becomes 7,
        // so the whole row is claimed. The next change of the pair starts the new week.
        for (int day = 0; day < Strip::WEEK; ++day)
            days[size_t(day)].Show(day < claimed ? Claimed : day == claimed && isReady ? Ready : Future);
        freeRewardBut->isDisabled = !isReady;
        freeRewardBut->Button()->SetInteractable(isReady);
        freeRewardBut->SetTint(isReady ? Look::MAIN : Look::DISMISS);
    }

private:
    std::pair<int, bool> shown{-1, false};
    TextCache<int> timeRemaining{[](int seconds) {
        return seconds < 0 ? LocalizedUiText::Get("daily_synthesis_ready")
                           : Format("daily_synthesis_next", GetFormattedTime(seconds));
    }};
};

}   // namespace

SceneObject& AddDailyRiduviStrip(SceneObject& parent) {
    BuildScope building;
    SceneObject& object = Look::AddColumn(parent, "daily strip", 10);
    Look::AddName(object, "daily_synthesis_title");
    SceneObject& row = Look::AddRow(object, "days", 0);
    SceneObject& foot = Look::AddRow(object, "foot");
    // The fields have to be filled in this callback, because OnEnable goes straight on to OnFrame,
    // which uses the label, the button and a full week of days.
    object.Add<DailyRiduviUI>([&](DailyRiduviUI& strip) {
        for (int day = 0; day < Strip::WEEK; ++day) strip.days.emplace_back(row, day);
        strip.timeRemainingText = Look::AddNote(foot, "");
        // With a preferred width of 0 the note takes the space that is left, however long its
        // text, and the button keeps its place.
        strip.timeRemainingText->object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
        strip.freeRewardBut = Look::AddButton(foot, "w_collect", Look::MAIN, ClaimDailyReward);
        strip.freeRewardBut->object().name = "daily synthesis";
    });
    return object;
}

SceneObject& AddDailyRiduviReward(SceneObject& parent, int numCubes, bool adWatchAvail) {
    SceneObject& prize = Look::AddColumn(parent, "prize");
    Look::AddIcon(prize, Reward::Of(Reward::Kind::Varadodiz).Icon(), 80);
    Look::AddTitle(prize, fmt::format("×{}", numCubes)).SetColor(Look::HIGHLIGHT);
    if (adWatchAvail) {
        // The colour tags go in as arguments, so the translated sentence decides which words they
        // enclose.
        std::string hint = Format("daily_synthesis_watch_ad", "<color=#6fe96f>", "</color>");
        Look::Align(Look::AddText(prize, hint), TextAlign::Center);
    }
    return prize;
}

}   // namespace game
