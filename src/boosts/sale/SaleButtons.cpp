/*
 * Handles the buttons that lead to something for sale: the countdown to a limited offer, the store
 * and the page of another game. The sale button reads its time from the offer manager in each
 * fixed step and is shown only while some is left; a tap opens the offer's panel. The store button
 * also marks a new offer as seen and logs the visit.
 */
#include "boosts/sale/SaleButtons.h"

#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/sale/OfferViews.h"
#include "core/Settings.h"
#include "core/SimulationTraits.h"
#include "engine/input/Input.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/TimerManager.h"
#include "text/LocalizedTime.h"
#include "ui/UIManager.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

namespace {

using Offers = SpecialOfferManager;

// Zero stands for "no sale", also before the manager is initialized, and that hides the button. A
// flash offer goes before that of an event's end.
Duration TimeLeft() {
    const Offers& offers = Offers::GetInstance();
    bool isOn = offers.isInitialized && (offers.flashOfferActive || offers.endOfEventOfferActive);
    return isOn ? TimeLeftOfSale(offers.flashOfferActive) : Duration();
}

}   // namespace

SaleButton& SaleButton::AddTo(SceneObject& column) {
    SaleButton& button = AddMeter<SaleButton>(column, "Sale", RunningTraits().color, OpenOffer, [](SaleButton& sale) {
        Look::SetTerm(*sale.name, "offer_sale");
        sale.countdown = TextCache<int>([](int seconds) { return LocalizedTime::FormatCountdown(seconds); });
    });
    ShowWhile(button.object(), [] { return TimeLeft() > Duration(); });
    return button;
}

void SaleButton::OpenOffer() { ui().ShowPanel("ui/CanvasSpecialOffer"); }

void SaleButton::SetHeaderOnly() {
    note->object().SetActive(false);
    bar->object().Parent()->SetActive(false);
    Get<UIButtonBase>()->isDisabled = true;
}

void SaleButton::OnFixedStep() {
    Duration left = TimeLeft();
    countdown.UpdateText(*note, int(left.Seconds()));
    const GameTimer* flash = TimerManager::timers().Find(Offers::CurFlashTimer());
    // A flash offer of 3600 seconds with 900 left fills a quarter of the bar. Without a flash
    // timer there is no whole to compare with, so the bar stays full; the test of the duration
    // also prevents a division by zero.
    bar->SetFillAmount(flash && flash->duration > Duration() ? float(left / flash->duration) : 1);
}

void PremiumStoreButton::OnPressed() {
    ui().ShowStorePopup();
    Offers::CheckNewOffer();
    // Logs at most one opening a minute. Presses in between don't prolong the wait, since the time
    // moves only after a log.
    if (clocks().Utc() <= nextLogTime) return;
    Analytics::LogStoreOpen("varadodiz");
    nextLogTime = clocks().Utc() + 60_s;
}

void PromotionButton::AddTo(SceneObject& list) {
    if (!Setting("promotion_page").empty()) Look::AddButton(list, "promotion_button", Look::DISMISS, ShowPanel);
}

void PromotionButton::ShowPanel() {
    constexpr const char* STORE = "web";
    auto goToStorePage = [] {
        Analytics::LogCrossPromoStoreClicked(STORE);
        VisitPage(Setting("promotion_page"));
    };
    UIDecisionPanel* panel = ui().ShowDecisionPanel(
        {.headerText = "promotion_header",
         .subheaderText = "promotion_description",
         .bodyText = "promotion_body",
         .spriteURL = "sprites/promotion",
         .spriteHeight = 110,
         .buttonParams =
             {{.color = Look::DISMISS, .text = "w_later", .placeInRow = true, .height = 50, .pushInButton = true},
              AnswerButton(Look::MAIN, "w_join_btn", goToStorePage)},
         .OKOptionIndex = 1,
         .dismissOnBackgroundTouch = true});
    // There may be no panel to style, hence the test.
    if (panel) panel->image->SetStyle({.radius = 22});
    Analytics::LogCrossPromoOpened(STORE);
}

}   // namespace game
