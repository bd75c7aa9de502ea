#include "boosts/offers/AdOffer.h"

#include "boosts/rules/ADController.h"
#include "core/CurrencyType.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

void PayAndSave(const std::function<void()>& pay) {
    if (pay) pay();
    SaveSystem::SaveGame();
}

// If the price is one of the two usual ones, it is paid by buying its item, so that whoever follows purchases hears of
// it.
bool PayPrice(double varadodiz) {
    Cry price = Cry::MakeC(varadodiz);
    for (ItemInfo* item : {"store_ad_single"_item.OrNull(), "store_ad_double"_item.OrNull()}) {
        if (item && Calculator::PriceOf(*item, 1) == price)
            return Calculator::BuyItem({.item = item, .increment = false});
    }
    return Calculator::BuyPrice(price);
}

// An offer on the screen. Its buttons share it, and the first choice that goes through is the only one.
struct OpenOffer {
    AdOffer offer;
    Ref<UIDecisionPanel> view{};
    bool isTaken = false;

    // The choice is paid before the panel closes, because closing may count as a choice itself.
    void Take(const std::function<void()>& pay) {
        isTaken = !offer.staysOpen;
        PayAndSave(pay);
        if (view && isTaken) view->ClosePanel();
    }
    void Collect() { Take(offer.collect.pay); }
    void Buy() {
        if (!PayPrice(offer.price)) return ui().ShowNotEnoughVaradodizPopup();
        Take(offer.buy.pay);
        AudioController::getSingleton().PlaySfx("cubeRiduviSpend"_sound);
        Analytics::LogADShow(offer.premiumName.empty() ? offer.name + "_premium" : offer.premiumName);
        Analytics::LogSpendVirtualCurrency(CurrencyType::PREMIUM, offer.price, Calculator::bank().c,
                                           offer.spendAction.empty() ? offer.name : offer.spendAction);
    }
    void Watch() {
        Analytics::LogADShow(offer.name);   // counts presses, whatever comes of them
        auto closedEarly = [name = offer.name, pay = offer.onClosedEarly] {
            LogInfo("{}-RewardFail", name);
            PayAndSave(pay);
        };
        if (!ADController::TryGetInstanceIfExists()) return LogWarning("Adcontroller instance not found");
        if (!WatchAd([pay = offer.watch.pay] { PayAndSave(pay); }, closedEarly)) {
            if (!offer.paysWithoutAd) return;
            closedEarly();
        }
        Take(offer.onAdBegun);
    }
};

}   // namespace

// Until the player has chosen one, offers say what an interlude is.
static void ExplainInterludes(std::optional<std::string>& footer) {
    const ItemInfo* watched = "stat_ads_watched"_item.OrNull();
    if (!CanWatchAd() || (watched && watched->OwnsAnyAmountOf())) return;
    std::string note = LocalizedUiText::Get("interlude_about");
    footer = footer ? *footer + "\n" + note : note;
}

std::string ForVaradodiz(const std::string& words, int price) {
    return fmt::format("{}\n{} × {}", words, riduviText, price);
}

std::string ForAnAd(const std::string& words) { return words + "\n<sprite=15> " + LocalizedUiText::Get("w_free"); }

UIDecisionPanel* ShowAdOffer(AdOffer offer) {
    auto open = std::make_shared<OpenOffer>(OpenOffer{std::move(offer)});
    UIDecisionPanelParams panel = open->offer.panel;
    if (!open->offer.watch.text.empty()) ExplainInterludes(panel.footerText);
    std::vector<std::string> names;
    auto add = [&](std::string name, const AdOffer::Choice& choice, void (OpenOffer::*act)(),
                   UIDecisionPanelButtonParams button) {
        if (choice.text.empty()) return;
        button.text = choice.text;
        button.timeBetweenClicks = Pointers::DOUBLE_CLICK;   // where the offer stays open, a double click pays once
        button.onButtonDown = [open, act] {
            if (!open->isTaken) (*open.*act)();
        };
        panel.buttonParams.push_back(std::move(button));
        names.push_back(std::move(name));
    };
    // Enter and a controller's confirm take the plain choice. Where there is none, they spend nothing.
    if (open->offer.collect.text.empty()) panel.OKOptionIndex = -1;
    // Two choices stand side by side. Three don't fit: the plain one stands below the others.
    int others = int(!open->offer.buy.text.empty()) + int(!open->offer.watch.text.empty());
    bool isOneOfTwo = others == 1;
    add("collect", open->offer.collect, &OpenOffer::Collect,
        {.color = others == 2 ? Look::DISMISS : Look::MAIN,
         .placeInRow = isOneOfTwo,
         .height = isOneOfTwo ? 80 : 50,
         .pushInButton = !isOneOfTwo});
    add("buy", open->offer.buy, &OpenOffer::Buy, {.color = Look::PREMIUM, .placeInRow = true, .height = 80});
    add("watch", open->offer.watch, &OpenOffer::Watch,
        {.color = AD_COLOR,
         .placeInRow = true,
         .height = 80,
         .adType = open->offer.paysWithoutAd ? AdType::NONE : AdType::REWARD});

    open->view = ui().ShowDecisionPanel(panel);
    size_t first = panel.buttonParams.size() - names.size();
    for (size_t i = 0; open->view && i < names.size(); ++i) open->view->buttons[first + i]->object().name = names[i];
    Analytics::LogOfferPanel(open->offer.name);
    return open->view.Get();
}

}   // namespace game
