/*
 * Puts the calendar's button on the HUD and lets the calendar greet the player after the start.
 * OpenReward reads the time left at the fixed steps and turns it into a countdown, a bar and, once
 * the prize is due, a pulse. CalendarGreeting sits on the UI's root, apart from the button, and
 * waits there in a routine until the screen is free. Both ways end in DailyRewardsInterface::Load,
 * so they can't open a second panel over an open one.
 */
#include "rewards/calendar/OpenReward.h"

#include "achievements/moments/AchievementGates.h"
#include "economy/Calculator.h"
#include "game/rules/TimeManager.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "rewards/rules/DailyRewards.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

class OpenReward final : public Component {
public:
    static constexpr double DAY_SECONDS = 86400;

    Ref<Image> progressBar, icon;
    Ref<Label> text;

    void OnCreate() override { OnFixedStep(); }
    void OnFixedStep() override {
        double left = std::max(DailyRewards::instance().GetTimeDifference().Seconds(), 0.0);
        // Above an hour the text shows no seconds.
        int shown = int(std::ceil(std::min(left, 1e9)));
        // Whole minutes are kept above an hour: 3700 / 60 * 60 = 3660. The text then changes once
        // a minute.
        countdown.UpdateText(*text, shown > 3600 ? shown / 60 * 60 : shown);
        // Rounded to minutes, so the bar moves in small steps. With 21600 seconds left it stands
        // at 1 - 0.25 = 0.75.
        progressBar->SetFillAmount(float(1 - std::round(left / 60) * 60 / DAY_SECONDS));
        // An empty optional differs from both true and false, so the first step sets the colours
        // as well.
        if (std::exchange(isReady, left <= 0) != (left <= 0)) ShowReadiness();
    }

    // The panel opens at a press in any case, but the opening is logged at most once in 60
    // seconds.
    void OnPressed() {
        DailyRewardsInterface::Load();
        if (clocks().Utc() <= lastLogTime) return;
        lastLogTime = clocks().Utc() + 60_s;
        Analytics::LogCalendarOpen();
    }

private:
    void ShowReadiness() {
        icon->SetColor(WHITE.WithAlpha(*isReady ? 1 : 0.6f));
        text->SetColor(*isReady ? Look::HIGHLIGHT : Look::NOTE);
        // Restores the full colour, since the pulse may have left the bar half faded.
        progressBar->SetColor(Look::HIGHLIGHT);
        pulsing = *isReady ? FadeTo(*progressBar, 0.2f, 1.5_s).Ease(InOutSine).PingPong() : Tween();
    }

    TextCache<int> countdown{[](int seconds) {
        return seconds > 0 ? LocalizedTime::FormatCountdown(seconds)
                           : LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("d_claim"));
    }};
    std::optional<bool> isReady;
    TimePoint lastLogTime;
    Tween pulsing;
};

// Waits until the player has dealt with everything else that the start brings.
class CalendarGreeting final : public Component {
public:
    void OnStart() override {
        bool knowsCalendar = "item_cytoplasm"_item->OwnsAnyAmountOf() || Calculator::HasPrestigedMainSim();
        // The exchange stands first, so the one chance is used up even if the player doesn't know
        // the calendar yet.
        if (!std::exchange(*DailyRewardsInterface::rewardsOpenedThisSesh, true) && knowsCalendar && opensUnaskedPanels)
            StartRoutine(Greet());
    }

private:
    Routine Greet() {
        co_await Until{[] {
            return TimeManager::initIncomeCheckOver && !TimeManager::instance().OfferedIncome() &&
                   UIManager::IsInputEnabled && !UIBasePanel::HasActivePanels() && !Calculator::isAscending;
        }};
        // The wait may have been long, so the calendar is brought up to date before it is asked
        // for a prize.
        DailyRewards::instance().CheckRewards();
        if (DailyRewards::instance().AvailableReward() > 0) DailyRewardsInterface::Load();
    }
};

}   // namespace

void AddCalendarButton(SceneObject& row) {
    UIButtonBase& button = Look::AddRowButton(row, "calendar", nullptr);
    button.object().GetOrAdd<LayoutElement>().SetPreferredHeight(50);
    SceneObject& face = button.object().Child(0);
    // The widgets are set in the callback because OnCreate already runs a step that writes to
    // them.
    OpenReward& shown = button.object().Add<OpenReward>([&](OpenReward& created) {
        created.icon = Look::AddIcon(face, FindSprite("ui/calendar/calendar"), 26);
        SceneObject& words = Look::AddColumn(face, "words", 4);
        words.Add<LayoutElement>().SetMin({64, LayoutElement::UNSET}).SetFlexible({0, 0});
        created.text = Look::AddName(words, "");
        created.progressBar = Look::AddBar(words, Look::HIGHLIGHT, 4);
    });
    button.onButtonDown = [&shown] { shown.OnPressed(); };
    AddHoverName(button.object(), "ui_daily_reward");
    ShowWhile(button.object(),
              Gates::InTheWorld(Gates::Any(Gates::Achieved("achievement_reward"_id), Calculator::HasPrestigedMainSim)));
    ui().object().Add<CalendarGreeting>();
}

}   // namespace game
