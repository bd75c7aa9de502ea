// Does each button say what its press takes and brings? Whatever leaves a purse stands on what the player has pressed,
// and what is promised beside it comes.

#include "boosts/prizes/FlyingPrizeView.h"
#include "boosts/prizes/ShootingStars.h"
#include "boosts/rules/Boost.h"
#include "core/Currencies.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "nanobots/hud/RechargeOffer.h"
#include "nanobots/rules/NanobotClock.h"
#include "rewards/boxes/LootBoxController.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "rewards/rules/DailySynthesis.h"
#include "rewards/rules/PrizeQueue.h"
#include "stores/cards/UpgradeCardDetailUI.h"
#include "stores/rules/ActualCardStore.h"
#include "stores/rules/Synthesizer.h"
#include "support/AllWorlds.h"
#include "support/looks/WellDrawn.h"
#include "support/looks/WithoutMarkup.h"
#include "support/looks/Words.h"
#include "text/CurrencyTexts.h"
#include "text/Localization.h"
#include "text/ReadableNumbers.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/UIToggleButton.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

// What the player has of everything, by its sign.
using Purses = std::map<std::string, BigNumber>;

class Presses : public AllWorlds {
protected:
    // Opens a world for a player who can have everything.
    void Arrive(SimulationOrigin simulation);
    void PressAllOnTabs();
    void PressAllOnPanels();
    // Opens a panel until one button of each kind was pressed there.
    void PressAllOn(const std::function<void()>& openPanel);

    int asked = 0;

private:
    // Presses a button, and then the one that asks again on the panel that has opened. `firstWords` are those of the
    // button that has led to this one.
    void Press(UIButtonBase& button, const SceneObject& around, const std::string& firstWords = "");
    std::optional<Purses> PressWithEnough(UIButtonBase& button);

    Cry wonFromBoxes;   // by chance
    ScopedConnection rolls;
};

std::string TextOn(const SceneObject& object) { return WithoutMarkup(WordsOn(object)); }

Purses CountPurses() {
    Purses purses = {{logitCurrencyText, "stat_durire"_item->BigOwned()}, {riduviText, Calculator::bank().c}};
    for (const Currency& currency : CurrenciesOf(GameScene::Simulation()))
        purses[GetCurrencyIconText(currency.type)] = Calculator::bank().GetField(currency.slot);
    purses.erase("");
    return purses;
}

void FillPurses(int zeros) {
    "stat_durire"_item->SetOwned(1e4);
    BigNumber large(1, zeros);
    double medium = std::min(large.ToDouble(), 1e200);
    Calculator::RestoreBank({large, large, 1e4, medium, 1e5, medium, medium, 0});
}

bool Says(const std::string& text, BigNumber amount) {
    auto isDigit = [&](size_t place) { return place < text.size() && std::isdigit(uint8_t(text[place])); };
    for (NumberLook look : {NumberLook{}, {.compact = true}, {.compact = true, .omitsZeros = true}}) {
        std::string number = MakeReadableNumber(amount, look);
        for (size_t at = text.find(number); at != text.npos; at = text.find(number, at + 1))
            if (!isDigit(at - 1) && !isDigit(at + number.size())) return true;
    }
    return false;
}

bool HasPrice(const UIButtonBase& button) {
    std::string text = TextOn(button.object());
    return std::ranges::any_of(CountPurses(), [&](const auto& purse) { return text.find(purse.first) != text.npos; });
}

// Whether the text speaks of other currencies, and not of this one.
bool NamesAnother(const std::string& text, const std::string& sign) {
    bool namesAnother = false;
    for (const Currency& currency : CurrenciesOf(GameScene::Simulation())) {
        std::string name = ToLower(localization().Get(currency.name));
        if (name.ends_with('s')) name.pop_back();   // one idea, many ideas
        if (name.empty() || ToLower(text).find(name) == text.npos) continue;
        if (currency.icon == sign) return false;
        namesAnother = true;
    }
    return namesAnother;
}

// What a player could press there now. An interlude would take its time.
std::vector<UIButtonBase*> ButtonsOn(const SceneObject& place) {
    std::vector<UIButtonBase*> buttons = place.GetAllInChildren<UIButtonBase>();
    std::erase_if(buttons, [](const UIButtonBase* button) {
        std::string text = TextOn(button->object());
        return button->isDisabled || text.empty() || text.find("<sprite=15>") != text.npos;
    });
    return buttons;
}

void Presses::Arrive(SimulationOrigin simulation) {
    AllWorlds::Arrive(simulation);
    rolls = PrizeQueue::OnRoll.Connect([this](const PrizeQueue::Prize& prize) {
        for (const Cry& won : prize.won.currencies) wonFromBoxes += won;
    });
}

// Fills the purses more and more until the press takes or opens something: one that holds far more than the price would
// show no difference. Answers what they held; none if the button can't be pressed.
std::optional<Purses> Presses::PressWithEnough(UIButtonBase& button) {
    UIBasePanel* below = UIBasePanel::ActivePanel();
    Purses before;
    for (int zeros = 3; zeros < 290; zeros += 7) {
        FillPurses(zeros);
        before = CountPurses();
        wonFromBoxes = {};
        if (!button.TryPressButton()) return {};
        if (CountPurses() != before || UIBasePanel::ActivePanel() != below) break;
    }
    Calculator::RestoreBank(Calculator::bank() - wonFromBoxes);
    return before;
}

// What a press takes stands on the button.
void ExpectPrice(const std::string& sign, BigNumber price, const std::string& words) {
    EXPECT_TRUE(Says(words, price) && words.find(sign) != words.npos)
        << "takes " << sign << MakeReadableNumber(price) << ", and says:\n"
        << words;
}

// What a press brings isn't announced as something else, or as another amount.
void ExpectGain(const std::string& sign, BigNumber gain, const std::string& words) {
    EXPECT_FALSE(NamesAnother(words, sign)) << "brings " << sign << ", and speaks of another currency:\n" << words;
    bool isPromised = sign == riduviText || words.find(sign) != words.npos;
    EXPECT_TRUE(!isPromised || Says(words, gain))
        << "brings " << sign << MakeReadableNumber(gain) << " beside the words:\n"
        << words;
}

void Presses::Press(UIButtonBase& button, const SceneObject& around, const std::string& firstWords) {
    SCOPED_TRACE(PathOf(button.object()));
    std::string words = TextOn(button.object()), wordsAround = TextOn(around) + firstWords;
    UIBasePanel* below = UIBasePanel::ActivePanel();
    std::optional<Purses> before = PressWithEnough(button);
    if (!before) return;
    for (const auto& [sign, amount] : CountPurses()) {
        BigNumber price = (*before)[sign] - amount;
        if (Abs(price) < 1e-6) continue;
        ++asked;
        if (price < 0) {
            ExpectGain(sign, -price, wordsAround);
            continue;
        }
        ExpectPrice(sign, price, words);
        if (!firstWords.empty()) ExpectPrice(sign, price, firstWords);
    }
    UIBasePanel* panel = UIBasePanel::ActivePanel();
    if (!panel || panel == below || !firstWords.empty()) return;
    Frame(0.6);
    for (UIButtonBase* next : ButtonsOn(*panel->panel))
        if (HasPrice(*next) || next->object().name == "collect") return Press(*next, *panel->panel, words);
}

void Presses::PressAllOn(const std::function<void()>& openPanel) {
    std::set<std::string> pressed;
    auto isNew = [&](const UIButtonBase* button) {
        std::string kind = button->object().name;   // "day 1" is as good as "day 2"
        std::erase_if(kind, [](char letter) { return std::isdigit(uint8_t(letter)); });
        return pressed.insert(kind).second;
    };
    while (true) {
        if (!UIBasePanel::ActivePanel()) {
            openPanel();
            Frame(0.6);
        }
        UIBasePanel* panel = UIBasePanel::ActivePanel();
        if (!panel) return;
        std::vector<UIButtonBase*> buttons = ButtonsOn(*panel->panel);
        auto next = std::ranges::find_if(buttons, isNew);
        if (next == buttons.end()) return ClearStage();
        Press(**next, *panel->panel);
        Frame(0.3);
        if (UIBasePanel::ActivePanel() != panel) ClearStage();
    }
}

void Presses::PressAllOnTabs() {
    for (const auto& [tab, panel] : ui().hud->Dashboard->GetStoreMap()) {
        tab->TryPressButton();
        Frame(0.3);
        std::vector<Ref<UIButtonBase>> buttons;
        for (UIButtonBase* button : ButtonsOn(panel->object()))
            if (HasPrice(*button)) buttons.emplace_back(button);
        for (const auto& button : buttons) {
            if (!button || !button->IsActive()) continue;
            Press(*button, *button->object().Parent());
            ClearStage();
        }
    }
}

void Presses::PressAllOnPanels() {
    PressAllOn([] { ADBoostButton::OnPressed.Raise(); });
    PressAllOn([] { DailyRewardsInterface::Load(); });
    PressAllOn([] {
        boostTimer().Trigger();
        boostTimer().EndRun();
        WouldYouLikeToRecharge();
    });
    PressAllOn([] {
        SceneObject& view = GameController::CurrentView()->object();
        FlyingPrizeView& prize = FlyingPrizeView::Add(view, FlyingPrize::Kind::AdSuperCellTree);
        prize.prize->chance = 0;   // a rare one
        prize.OnClicked();
    });
    if (GameScene::IsMainSim()) return PressAllOn(ADShootingStar::ShowPanel);
    if (GameScene::IsEventScene()) return;
    PressAllOn([] { LootBoxController::OfferLootbox(GameScene::IsBeyond() ? "red_dwarf" : "stone"); });
    PressAllOn([] {
        if (const auto& mystery = ActualCardStore::Offers()[0]) UpgradeCardDetailUI::ShowCardPurchasePopup(*mystery);
    });
}

}   // namespace

TEST_F(Presses, TakeAndBringWhatIsSaidInTheMainSimulation) {
    Arrive(SimulationOrigin::MainSimulation);
    PressAllOnTabs();
    PressAllOnPanels();
    GameController::LoadView(GameViewID::ASCENSION);
    Pass(1, 0.1);
    PressAllOnTabs();
    EXPECT_GT(asked, 20);
}

TEST_F(Presses, TakeAndBringWhatIsSaidInTheShop) {
    Arrive(SimulationOrigin::MainSimulation);
    // The synthesizer is half full, and tomorrow brings more than today.
    FreeRiduviInit::ResetTimer();
    FreeRiduviInit::DebugSkipTime(FreeRiduviInit::timePerCharge() / 3600, false);
    Pass(1.1, 0.1);
    DailyRiduviManager::Init();
    "stat_daily_riduvi_day"_item->SetOwned(DailyRiduviManager::WEEK - 2);
    PressAllOn([] { ui().ShowStorePopup(); });
    EXPECT_GT(asked, 5);
}

TEST_F(Presses, TakeAndBringWhatIsSaidAmongDinosaurs) {
    Arrive(SimulationOrigin::Dinosaurs);
    PressAllOnTabs();
    PressAllOnPanels();
    EXPECT_GT(asked, 20);
}

TEST_F(Presses, TakeAndBringWhatIsSaidInAnEvent) {
    Arrive(SimulationOrigin::Event);
    PressAllOnTabs();
    PressAllOnPanels();
    EXPECT_GT(asked, 10);
}

TEST_F(Presses, TakeAndBringWhatIsSaidInTheBeyond) {
    Arrive(SimulationOrigin::Beyond);
    PressAllOnTabs();
    PressAllOnPanels();
    EXPECT_GT(asked, 20);
}

}   // namespace game
