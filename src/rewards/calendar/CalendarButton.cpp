#include "rewards/calendar/CalendarButton.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/effects/light/Pulses.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "rewards/rules/DailyRewards.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "tree/gardens/buttons/MapMode.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameView.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/kit/AchievementGates.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

namespace {

class OpenReward final : public Component {
public:
    static constexpr double dayTicks = 86400;   // seconds

    Ref<Image> progressBar, icon;
    Ref<Label> text;

    void OnCreate() override { OnFixedStep(); }
    void OnFixedStep() override {
        double left = SecondsLeft();
        progressBar->SetFillAmount(float(1 - std::round(left / 60) * 60 / dayTicks));
        DailyRewards::instance().CheckRewards();
        bool canClaim = DailyRewards::instance().AvailableReward() > 0;
        if (std::exchange(isReady, canClaim) != canClaim) ShowReadiness();
        text->object().Parent()->SetActive(canClaim || left > 0);
        text->SetText(State());
    }

    void OnFrame() override {
        if (*isReady) progressBar->SetAlpha(AlphaInOut::alphaValue());
    }

    static std::string Name() {
        return LocalizedUiText::Format("fact_line", LocalizedUiText::Get("ui_daily_reward"), State());
    }

    void OnPressed() {
        DailyRewardsInterface::Load();
        if (clocks().Utc() <= lastLogTime) return;
        lastLogTime = clocks().Utc() + 60_s;
        Analytics::LogCalendarOpen();
    }

private:
    static std::string State() {
        int left = int(std::ceil(std::min(SecondsLeft(), 1e9)));
        if (left > 0) return LocalizedTime::FormatCountdown(left);
        if (DailyRewards::instance().AvailableReward() == 0) return LocalizedUiText::Get("time_flux_idle");
        return LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("d_claim"));
    }

    static double SecondsLeft() { return std::max(DailyRewards::instance().GetTimeDifference().Seconds(), 0.0); }

    void ShowReadiness() {
        icon->SetColor(WHITE.WithAlpha(*isReady ? 1 : 0.6f));
        progressBar->SetColor(Look::HIGHLIGHT);
    }

    std::optional<bool> isReady;
    TimePoint lastLogTime;
};

// Waits until the player has dealt with everything else that the start brings.
class CalendarGreeting final : public Component {
public:
    void OnStart() override {
        bool knowsCalendar = "item_cytoplasm"_item->OwnsAnyAmountOf() || Calculator::HasPrestigedMainSim();
        bool& isGreeted = DailyRewardsInterface::rewardsOpenedThisSesh;
        if (!isGreeted && knowsCalendar && opensUnaskedPanels) StartRoutine(Greet());
        else isGreeted = true;
    }

private:
    bool MayOpen() const {
        return UnaskedPanels::AreHandsAtRest() && TimeManager::initIncomeCheckOver && !Calculator::IsBetweenWorlds() &&
               !IsPrizeAsleep() && HasTurn(this, Weight::Offered);
    }

    // A prize that is due may bring nothing until the universe earns something.
    static bool IsPrizeAsleep() {
        DailyRewards& calendar = DailyRewards::instance();
        calendar.CheckRewards();
        return calendar.AvailableReward() == 0 && calendar.GetTimeDifference() <= Duration();
    }

    Routine Greet() {
        co_await Until{[this] { return MayOpen(); }};
        // A player who leaves before the calendar opens is greeted when they return.
        DailyRewardsInterface::rewardsOpenedThisSesh = true;
        if (DailyRewards::instance().AvailableReward() <= 0) co_return;
        DailyRewardsInterface::Load();
    }
};

// The calendar's button and the map's share a place. In a garden without a map the calendar's stays there, so that no
// gap opens beside the camera's button.
bool IsInGardenWithoutMap() {
    const GameView* view = GameController::CurrentView();
    return view && view->isGarden && view->viewID != GameViewID::GARDEN_SIMULACRUM &&
           !UIBtnMapMode::IsAvailable(view->viewID);
}

}   // namespace

// The words hang over the lower edge, since they are wider than the button.
static Label& AddStateOn(SceneObject& face) {
    Label& text = Look::AddChip(face, "state", Look::GLASS.Times(1.5f));
    text.SetStyle({.size = 12, .color = Look::TEXT, .wraps = false});
    SceneObject& chip = *text.object().Parent();
    chip.Get<PileLayout>()->SetPadding({.left = 6, .right = 6, .top = 1, .bottom = 1});
    chip.Add<SizeFitter>().rect().SetAnchors(BOTTOM).SetPivot(CENTER);
    return text;
}

void AddCalendarButton(SceneObject& row) {
    UIButtonBase& button = Look::AddIconButton(row, "calendar", FindSprite("ui/calendar/calendar"), nullptr);
    SceneObject& face = button.object().Child(0);
    OpenReward& shown = button.object().Add<OpenReward>([&](OpenReward& created) {
        created.icon = face.GetInChildren<Image>(Inactive::Include);
        created.progressBar = Look::AddBar(face, Look::HIGHLIGHT, 4);
        RectOf(*created.progressBar->object().Parent()).PlaceAt(BOTTOM, {0, 11}, {30, 4});
        created.text = AddStateOn(face);
    });
    button.onButtonDown = [&shown] { shown.OnPressed(); };
    AddHoverName(button.object(), OpenReward::Name);
    Hud::PlaceTool(button.object(), LEFT);
    Gate isKnown = Gates::Any(Gates::Achieved("achievement_reward"_id), Calculator::HasPrestigedMainSim);
    ShowWhile(button.object(), Gates::Any(Gates::InTheWorld(isKnown), Gates::All(isKnown, IsInGardenWithoutMap)));
    ui().object().Add<CalendarGreeting>();
}

}   // namespace game
