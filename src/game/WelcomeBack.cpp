#include "game/WelcomeBack.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/render/Screen.h"
#include "game/rules/TimeManager.h"
#include "items/ItemLiterals.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedTime.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/hud/BankGroupUI.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

void WelcomeBack::OnFrame() {
    if (open || UIBasePanel::HasActivePanels() || !UIManager::IsInputEnabled) return;
    if (TimeManager::instance().OfferedIncome()) ShowIncome();
}

static void ShowOnItsWay(const Cry& amount) {
    constexpr int ICONS = 30;
    ui().Popups->CryExplosion(amount, screen().Center(), ICONS, false,
                              {.arcStrength = 200, .randomRadius = float(screen().width) / 12});
}

void WelcomeBack::BuyDouble() {
    if (TimeManager::instance().BuyDoubleOfflineIncome()) return open->ClosePanel();
    ui().ShowNotEnoughVaradodizPopup();
}

void WelcomeBack::ShowIncome() {
    const TimeManager& time = TimeManager::instance();
    const PendingOfflineIncome& income = *time.OfferedIncome();
    std::string away = LocalizedTime::Format(income.offeredSeconds, 2, false, true);
    std::string price = MakeReadableCry(Calculator::PriceOf(*"store_ad_double"_item, 1));
    UIDecisionPanelParams panel{
        .headerText = "w_welcome_back",
        .subheaderText = time.BoostedPercent() > 0 ? Format("offline_summary", away, time.BoostedPercent(), "")
                                                   : Format("offline_time", away),
        .bodyText = "offline_earnings",
        .footerText = Format("offline_share", int(std::lround(TimeManager::offlineProdRate() * 100))),
        .sprite = engine::FindSprite("ui/icons/time"),
        .buttonParams = {{.color = Look::PREMIUM,
                          .text = Format("offline_double", price),
                          .onButtonDown = [this] { BuyDouble(); }},
                         {.color = Look::MAIN, .text = "offline_take", .pushInButton = true}},
        .objParams = {{.made = {"amounts",
                                [&](SceneObject& panel) -> SceneObject& { return AddAmounts(panel, income.amount); }},
                       .siblingOrder = 4}},
        .OKOptionIndex = 1,
        .pause = false,
        .onDismiss = [amount = income.amount] {
            TimeManager::instance().TakeOfflineIncome();
            ShowOnItsWay(amount);
        }};
    UIDecisionPanel* shown = ui().ShowDecisionPanel(panel);
    if (shown) shown->buttons[0]->object().name = "offline_double";
    open = shown;
}

}   // namespace game
