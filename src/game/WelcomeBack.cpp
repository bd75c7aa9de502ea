/*
 * Watches for offered offline income and, once it has its turn and needn't wait for an ad, shows
 * one panel for it. The panel's buttons lead back to TimeManager, which pays once or twice, and to
 * popups that tell what was collected. The offered seconds tie the steps together: they mark which
 * offer a panel was built for, so that OnFrame can close an outdated one and a late collect leaves
 * a different offer alone.
 */
#include "game/WelcomeBack.h"

#include "boosts/offers/AdOffer.h"
#include "boosts/prizes/PrizeEffects.h"
#include "boosts/rules/ADController.h"
#include "core/AnalyticsNames.h"
#include "core/ConstantColors.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/AdPrices.h"
#include "economy/TimeManager.h"
#include "engine/render/Screen.h"
#include "items/EventData.h"
#include "items/ItemMatchers.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedRewardText.h"
#include "text/LocalizedUiText.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

void ShowOnItsWay(const Cry& amount, int icons, Duration spawnDuration) {
    ui().Popups->CryExplosion(
        amount, screen().Center(), icons, false,
        {.spawnDuration = spawnDuration, .arcStrength = 200, .randomRadius = float(screen().width) / 12});
}

// The empty callback exists only to own the hold on wordsStand, which ends when the callback is
// dropped after the duration.
void LetRead(Duration duration) {
    CallLater(*ui().Popups, duration, [words = wordsStand.Take()] {}).InRealTime();
}

void Tell(const std::string& text, Duration duration) {
    ui().Popups->ShowFloatingPopup(text, ui().hud->WorldArea().Center(), {.duration = duration, .isBelowHud = true});
    LetRead(duration);
}

void ShowCollected(const Cry& amount) {
    std::string text = LocalizedUiText::Get("w_collect") + "\n" + MakeReadableCry(amount, {.linebreaks = true});
    Tell(text, 5_s);
    ShowOnItsWay(amount, 30, 1_s);
}

// Comes once the panel has closed.
void ShowDoubled(const Cry& amount) {
    // Covers the half second until Tell takes a hold of its own. The two overlap, so wordsStand
    // isn't free in between.
    LetRead(1_s);
    CallLater(*ui().Popups, 0.5_s, [amount] {
        Tell("<color=yellow><size=55>x2</size></color>\n" + EffectPostBoost::Text(amount * 2.0, 2, true), 6_s);
        CallLater(*ui().Popups, 0.6_s, [amount] { ShowOnItsWay(amount, 90, 2_s); });
    });
}

std::string Summary(const TimeManager& time) {
    return LocalizedRewardText::OfflineSummary(time.OfferedIncome()->offeredSeconds, time.BoostedPercent(),
                                               RunningTraits().boost.sign);
}

// Whether the income of an absence of so many seconds is still on offer.
bool IsOffered(double seconds) {
    // Exact comparison works here because the seconds passed in are an unchanged copy of this same
    // field.
    const PendingOfflineIncome* income = TimeManager::instance().OfferedIncome();
    return income && income->offeredSeconds == seconds;
}

}   // namespace

void WelcomeBack::OnFrame() {
    // After a second absence, one panel tells of both.
    if (open && TimeManager::instance().OfferedIncome() && !IsOffered(shownSeconds)) open->ClosePanel();
    // The order matters: IsWaitingForAnAd adds to the waited time, so it is asked last, when there
    // is income, no panel is open and the turn has come.
    if (open || !TimeManager::instance().OfferedIncome() || !HasTurn(this, Weight::Return) || IsWaitingForAnAd())
        return;
    if (offlineProductionIndicator) offlineProductionIndicator->Destroy();
    // If no ad can be watched now, the next offer may wait the full time again. Otherwise the
    // seconds already waited stay spent.
    if (!CanWatchAd()) waited = 0;
    ShowIncome();
}

// Ads from outside get a moment to load, so that the panel can offer one.
bool WelcomeBack::IsWaitingForAnAd() {
    constexpr double LONGEST = 6;
    const AdProvider* provider = ADController::instance().Provider();
    if (!provider || !provider->IsOutside() || !provider->IsReachable() || waited >= LONGEST) return false;
    // Each call counts one frame, so call this once per frame. At 60 frames a second, 360 calls
    // use up the 6 s.
    waited += clocks().RealDeltaTime();
    if (!offlineProductionIndicator) {
        Label& note = Look::AddName(ui().Popups->object(), "offline_counting");
        Look::Align(note, TextAlign::Center);
        note.rect().PlaceAt(TOP, {0, -96}, {420, 24});
        offlineProductionIndicator = note.object();
    }
    return true;
}

static std::string Greeting() {
    using LocalizedUiText::Get;
    // Cases that put a text together look it up here; the other two return the bare key.
    switch (GameScene::Simulation()) {
        case SimulationOrigin::Dinosaurs: return "<sprite=12> " + Get("w_welcome_back_dino") + " <sprite=12>";
        case SimulationOrigin::Beyond: return "offline_beyond_header";
        case SimulationOrigin::Event: return Format("offline_event_header", Get((*LTEData::playing)->subjectTxt));
        default: return "w_welcome_back";
    }
}

// Why the absence has brought so much. Progress bars don't stop, whoever started them; most explorations have none.
static std::string WhatGoesOn() {
    bool hasBars = !ItemInfoCacher::GetSimOriginProgressBars(GameScene::Simulation()).empty();
    // Rounded before the cast: as a double, 0.29 * 100 comes out just below 29, and the cast alone
    // would show 28.
    return hasBars ? LocalizedUiText::Get("offline_bars")
                   : Format("offline_share", int(std::lround(TimeManager::offlineProdRate() * 100)));
}

// Needs an offered income, which OnFrame has checked.
void WelcomeBack::ShowIncome() {
    const TimeManager& time = TimeManager::instance();
    // A copy, because the callbacks below run later, when the offer may be gone.
    Cry amount = time.OfferedIncome()->amount;
    auto takeTwice = [] { TimeManager::instance().TakeOfflineIncome(2); };
    shownSeconds = time.OfferedIncome()->offeredSeconds;
    auto takeOnce = [amount, away = shownSeconds] {
        // This serves both the collect button and the dismissal of the panel, so it can come when
        // the offer was already taken or replaced. Then it neither pays nor shows anything.
        if (!IsOffered(away)) return;
        TimeManager::instance().TakeOfflineIncome();
        ShowCollected(amount);
    };
    auto celebrate = [amount] { ShowDoubled(amount); };
    std::string doubling = LocalizedUiText::Get("w_double");
    std::string footer = LocalizedRewardText::OfflineDouble(amount, "offline_double_ad", Constants::COLOR_BTN_AD_HEX) +
                         "\n" + WhatGoesOn();
    Template amounts("amounts", [&](SceneObject& panel) -> SceneObject& { return AddAmounts(panel, amount); });
    std::vector<UIDecisionPanelButtonParams> toolButtons;
    // Raised before the panel is made, because the number of tool buttons is also the index of the
    // collect button: with two tools it is 2.
    OnOffer.Raise(toolButtons, shownSeconds);

    // A purchase takes the double income and celebrates in one step. With an ad, the income is
    // taken when the ad begins, and celebrate afterwards only shows it, whether the ad was watched
    // or closed early.
    UIDecisionPanel* shown =
        ShowAdOffer({.name = AnalyticsNames::OFFER_IDLE_SPEED,
                     .panel = {.headerText = Greeting(),
                               .subheaderText = Summary(time),
                               .bodyText = Format("offline_earnings", ""),
                               .footerText = footer,
                               .sprite = FindSprite("ui/icons/time"),
                               .buttonParams = toolButtons,
                               .objParams = {{.made = amounts, .siblingOrder = 4}},
                               .OKOptionIndex = int(toolButtons.size()),
                               .pause = false,
                               .onDismiss = takeOnce},
                     .collect = {"w_collect", takeOnce},
                     .buy = {ForVaradodiz(doubling, DoublePrice()), [=] { takeTwice(), celebrate(); }},
                     .price = DoublePrice(),
                     .watch = {ForAnAd(doubling), celebrate},
                     .onClosedEarly = celebrate,
                     .onAdBegun = takeTwice,
                     .spendAction = RunningTraits().doubleIncome});
    open = shown;
    if (!shown) return;
    UIButtonBase& take = *shown->buttons[toolButtons.size()];
    take.object().name = "take income";
    take.SetTint(Look::MAIN);
}

}   // namespace game
