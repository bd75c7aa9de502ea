/*
 * Shows an offer as a decision panel with up to three choices, of which one can go through.
 * ShowAdOffer moves the offer into an OpenOffer that the button callbacks share, so it lives on
 * after the function returns. Collecting and buying close the panel and then pay; watching hands
 * its payments to WatchAd as callbacks. Payments go through PayAndSave, so the saved game includes
 * them.
 */
#include "ads/offers/AdOffer.h"

#include "ads/rules/ADController.h"
#include "core/CurrencyType.h"
#include "economy/Calculator.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

void PayAndSave(const std::function<void()>& pay) {
    // An empty function is allowed: nothing is paid, but the game is still saved.
    if (pay) pay();
    SaveSystem::SaveGame();
}

// An offer on the screen. Its buttons share it, and the first choice that goes through is the only one.
struct OpenOffer {
    AdOffer offer;
    Ref<UIDecisionPanel> view{};
    bool isTaken = false;

    void Take() {
        // Set before the panel closes, so that another press meanwhile does nothing.
        isTaken = true;
        if (view) view->ClosePanel();
    }
    void Collect() {
        Take();
        PayAndSave(offer.collect.pay);
    }
    void Buy() {
        // The price is taken before the offer is marked. A player who can't afford it gets the
        // popup, and the other choices stay open.
        if (!Calculator::BuyPrice(Cry::MakeC(offer.price))) return ui().ShowNotEnoughVaradodizPopup();
        Take();
        PayAndSave(offer.buy.pay);
        Analytics::LogSpendVirtualCurrency(CurrencyType::PREMIUM, offer.price, Calculator::bank().c, offer.name);
    }
    void Watch() {
        // The payment is copied into the callback, so it doesn't depend on the panel or this
        // object still being there when the ad ends.
        auto paying = [](std::function<void()> pay) { return [pay] { PayAndSave(pay); }; };
        // If no ad starts, the offer stays open for another choice.
        if (!WatchAd(paying(offer.watch.pay), paying(offer.onClosedEarly))) return;
        Take();
        Analytics::LogADShow(offer.name);
    }
};

}   // namespace

UIDecisionPanel* ShowAdOffer(AdOffer offer) {
    auto open = std::make_shared<OpenOffer>(OpenOffer{std::move(offer)});
    UIDecisionPanelParams panel = open->offer.panel;
    std::vector<std::string> names;
    auto add = [&](std::string name, const AdOffer::Choice& choice, void (OpenOffer::*act)(),
                   UIDecisionPanelButtonParams button) {
        // A choice without text gets no button and no name, which keeps names in step with the
        // buttons added here.
        if (choice.text.empty()) return;
        button.text = choice.text;
        button.onButtonDown = [open, act] {
            if (!open->isTaken) (*open.*act)();
        };
        panel.buttonParams.push_back(std::move(button));
        names.push_back(std::move(name));
    };
    // Three choices don't fit side by side: the plain one stands below the others.
    bool isOneOfTwo = open->offer.buy.text.empty() || open->offer.watch.text.empty();
    // With all three choices this button is 50 high, outside the row and in the dismissing colour.
    // With buy or watch left out it stands in the row, 80 high, in the main colour.
    add("collect", open->offer.collect, &OpenOffer::Collect,
        {.color = isOneOfTwo ? Look::MAIN : Look::DISMISS, .placeInRow = isOneOfTwo, .height = isOneOfTwo ? 80 : 50});
    add("buy", open->offer.buy, &OpenOffer::Buy, {.color = Look::PREMIUM, .placeInRow = true, .height = 80});
    add("watch", open->offer.watch, &OpenOffer::Watch,
        {.color = AD_COLOR, .placeInRow = true, .height = 80, .adType = AdType::REWARD});

    open->view = ui().ShowDecisionPanel(panel);
    // The panel may bring buttons of its own, which come first. With one of those and two added
    // here, 3 - 2 = 1, so the names go to buttons 1 and 2.
    size_t first = panel.buttonParams.size() - names.size();
    for (size_t i = 0; open->view && i < names.size(); ++i) open->view->buttons[first + i]->object().name = names[i];
    return open->view.Get();
}

}   // namespace game
