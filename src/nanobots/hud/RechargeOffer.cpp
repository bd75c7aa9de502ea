#include "nanobots/hud/RechargeOffer.h"

#include "boosts/offers/AdOffer.h"
#include "boosts/rules/ADController.h"
#include "items/ItemInfo.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotClock.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Get;
using Payment = BoostTimerManager::Payment;

namespace {

constexpr const char* RECHARGE_PICTURE = "sprites/uiNoBake/icon_boost_recharge";

void ShowPayment(Payment payment) {
    if (payment == Payment::TooDear) ui().ShowNotEnoughVaradodizPopup();
    if (payment == Payment::Paid) AudioController::getSingleton().PlaySfx("cubeRiduviSpend"_sound);
}

void SetShown(SceneObject& button, bool isShown) {
    UIButtonBase& base = *button.Get<UIButtonBase>();
    isShown ? base.Show() : base.Hide();
}

// The two ways to pay, on a panel that closes once the cooldown is over, by whatever means.
UIDecisionPanelParams Offer(std::function<void()> buy, std::function<void()> watch) {
    auto price = int(BoostTimerManager::PremiumRechargeItem().cost().c);
    return {.headerText = "w_recharge",
            .bodyText = "w_recharge_msg",
            .spriteURL = RECHARGE_PICTURE,
            .spriteHeight = 150,
            .buttonParams = {{.color = Look::PREMIUM,
                              .text = ForVaradodiz(Get("w_recharge"), price),
                              .onButtonDown = std::move(buy),
                              .placeInRow = true,
                              .height = 80},
                             {.color = AD_COLOR,
                              .text = ForAnAd(Get("w_recharge")),
                              .onButtonDown = std::move(watch),
                              .placeInRow = true,
                              .height = 80,
                              .adType = AdType::REWARD}},
            .OKOptionIndex = -1};
}

class ClosesWithCooldown final : public Component {
public:
    void OnFrame() override {
        if (!boostTimer().DoPlayerNeedRecharge()) Get<UIDecisionPanel>()->ClosePanel();
    }
};

UIDecisionPanel* Show(const UIDecisionPanelParams& offer) {
    UIDecisionPanel* view = boostTimer().DoPlayerNeedRecharge() ? ui().ShowDecisionPanel(offer) : nullptr;
    if (!view) return nullptr;
    Analytics::LogOfferPanel(Analytics::OFFER_RECHARGE);
    view->buttons[0]->object().name = "buy";
    view->buttons[1]->object().name = "watch";
    view->object().Add<ClosesWithCooldown>();
    return view;
}

std::string CountdownText() {
    return LocalizedUiText::Format(boostTimer().CanRecharge() ? "w_nanobot_cooldown" : "w_nanobot_sleep_body",
                                   Utility::FormatTimeExtraShort(boostTimer().timer));
}

void UpdateRechargeTextCallback(SceneObject& panel) {
    auto* view = panel.GetInParents<UIDecisionPanel>(Inactive::Include);
    if (view && boostTimer().DoPlayerNeedRecharge()) view->bodyText->SetText(CountdownText());
}

void FreeClaimButtonCallback(SceneObject& button) { SetShown(button, boostTimer().CanRecharge()); }

void TimerButtonCallback(SceneObject& button) {
    UIButtonBase& row = *button.Get<UIButtonBase>();
    row.isDisabled = true;
    row.SetText(LocalizedUiText::Format("d_unlocks", Utility::FormatTimeSpan(boostTimer().UntilNextRecharge())));
    SetShown(button, !boostTimer().CanRecharge());
}

UIDecisionPanelParams LimitedOffer() {
    UIDecisionPanelParams offer =
        Offer([] { ShowPayment(boostTimer().OnPressedPremium()); }, [] { boostTimer().OnPressedWatchAd(); });
    offer.pause = false;
    offer.dismissOnBackgroundTouch = true;
    for (UIDecisionPanelButtonParams& button : offer.buttonParams)
        button.updateButtonCallback = FreeClaimButtonCallback;
    return offer;
}

UIDecisionPanel* WouldYouLikeToRechargeReboot() {
    UIDecisionPanelParams offer = LimitedOffer();
    offer.bodyText = CountdownText();
    offer.spriteHeight = 90;
    offer.showCloseButton = true;
    offer.updateTextCallback = UpdateRechargeTextCallback;
    if (!boostTimer().CanRecharge()) {
        offer.headerText = "w_nanobot_sleep";
        offer.spriteURL = "sprites/uiNoBake/sleeping_nanobot";
        offer.spriteHeight = 180;
    }
    return Show(offer);
}

}   // namespace

UIDecisionPanel* WouldYouLikeToRecharge() {
    if (AutomationManager::UsesSharedBoostTimerForCurrentSimulation()) return WouldYouLikeToRechargeReboot();
    UIDecisionPanelParams offer = LimitedOffer();
    offer.buttonParams.push_back(
        {.color = Look::DISMISS, .text = "", .height = 50, .updateButtonCallback = TimerButtonCallback});
    return Show(offer);
}

BoostRecharge& BoostRecharge::AddTo(SceneObject& parent) {
    UIButtonBase& button = Look::AddIconButton(parent, "Recharge", FindSprite("ui/nanobots/charge"), nullptr);
    button.object().GetOrAdd<CanvasGroup>();
    BoostRecharge& added = button.object().Add<BoostRecharge>();
    button.onButtonDown = [&added] { added.WouldYouLikeToRecharge(); };
    return added;
}

UIDecisionPanel* BoostRecharge::WouldYouLikeToRecharge() {
    auto wake = [] {
        if (boostTimer().DoPlayerNeedRecharge()) boostTimer().ResetTimerToActive(false);
    };
    auto buy = [=] {
        Payment payment = boostTimer().PayForRecharge();
        ShowPayment(payment);
        if (payment == Payment::Paid) wake();
    };
    UIDecisionPanelParams offer = Offer(buy, [=] {
        if (WatchAd(wake, wake)) Analytics::LogADShow(Analytics::OFFER_RECHARGE);
    });
    offer.buttonParams.push_back({.color = Look::DISMISS, .text = "w_skip", .height = 50});
    return Show(offer);
}

void BoostRecharge::OnFixedStep() {
    bool isNeeded = boostTimer().DoPlayerNeedRecharge();
    object().Child(0).Child(0).Get<Image>()->SetColor(isNeeded ? Look::ENTROPY : Look::NOTE);
    Get<CanvasGroup>()->SetAlpha(isNeeded ? 1 : 0.5f);
}

}   // namespace game
