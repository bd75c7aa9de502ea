// Does each button say what its press takes and brings? Whatever leaves a purse stands on what the player has pressed,
// and what is promised beside it comes.

#include "boosts/prizes/FlyingPrizeView.h"
#include "boosts/prizes/ShootingStars.h"
#include "boosts/rules/Boost.h"
#include "core/Currencies.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/Simulation.h"
#include "engine/canvas/Label.h"
#include "events/rules/EventSchedule.h"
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
#include "support/WithoutMarkup.h"
#include "text/CurrencyTexts.h"
#include "text/Localization.h"
#include "text/ReadableNumbers.h"
#include "tree/cinema/StageHold.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/UIToggleButton.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

class Presses : public AllWorlds {
protected:
    void Open(SimulationOrigin simulation);
    void PressAllOnTabs();
    // Opens a panel until one button of each kind was pressed there.
    void PressAllOn(const std::function<void()>& openPanel);
    void PressAllOnPanels();

    int asked = 0;

    void ClearStage();

private:
    // A panel that the press opens may ask again. Then it asks for the same price.
    void Press(UIButtonBase& button, const SceneObject& around, const std::string& saidBefore = "");

    Cry wonFromBoxes;   // by chance
    ScopedConnection rolls;
};

std::string TextOn(const SceneObject& object) {
    std::string text;
    for (const Label* label : object.GetAllInChildren<Label>()) text += WithoutMarkup(label->Text()) + "\n";
    return text;
}

// What the player has of everything, by its sign.
std::map<std::string, BigNumber> Purses() {
    std::map<std::string, BigNumber> purses = {{logitCurrencyText, "stat_durire"_item->BigOwned()},
                                               {riduviText, Calculator::bank().c}};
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
    return std::ranges::any_of(Purses(), [&](const auto& purse) { return text.find(purse.first) != text.npos; });
}

// Whether the text names this currency, or none.
bool NamesNoOther(const std::string& text, const std::string& sign) {
    bool namesOther = false;
    for (const Currency& currency : CurrenciesOf(GameScene::Simulation())) {
        std::string name = ToLower(localization().Get(currency.name));
        if (name.ends_with('s')) name.pop_back();
        if (name.empty() || ToLower(text).find(name) == text.npos) continue;
        if (currency.icon == sign) return true;
        namesOther = true;
    }
    return !namesOther;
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

void Presses::Open(SimulationOrigin simulation) {
    OpenWithoutScene();
    for (const char* id : {"a_varadodiz_drip_unlock", "a_varadodiz_capacity_1", "a_nanobot_0"}) Item(id).SetOwned(1);
    SaveAndKill();
    OpenWithoutScene(simulation);
    ReachAll();
    for (ItemInfo* item : Earners()) item->SetOwned(1);
    SaveAndKill();
    using enum SimulationOrigin;
    AllWorlds::Open(simulation == MainSimulation ? "main" : simulation == Dinosaurs ? "lte_template" : "lte_beyond");
    PassTitle();
    Pass(2, 0.1);
    ADBoostButton::UseFreeBoost();
    rolls = PrizeQueue::OnRoll.Connect([this](const PrizeQueue::Prize& prize) {
        for (const Cry& won : prize.won.currencies) wonFromBoxes += won;
    });
}

void Presses::ClearStage() {
    UIBasePanel::CloseAllPanels();
    Frame(0.5);
    for (int i = 0; i < 60 && !IsStageFree(); ++i) {
        GoOn(true);
        Frame(0.5);
    }
}

void Presses::Press(UIButtonBase& button, const SceneObject& around, const std::string& saidBefore) {
    std::string name = button.object().name, said = TextOn(button.object()), promised = TextOn(around) + saidBefore;
    UIBasePanel* below = UIBasePanel::ActivePanel();
    std::map<std::string, BigNumber> before;
    // A purse that holds far more than the price would show no difference.
    for (int zeros = 3; zeros < 290; zeros += 7) {
        FillPurses(zeros);
        before = Purses();
        wonFromBoxes = {};
        if (!button.TryPressButton()) return;
        if (Purses() != before || UIBasePanel::ActivePanel() != below) break;
    }
    Calculator::RestoreBank(Calculator::bank() - wonFromBoxes);
    for (const auto& [sign, amount] : Purses()) {
        BigNumber paid = before[sign] - amount;
        if (Abs(paid) < 1e-6) continue;
        ++asked;
        if (paid < 0) {
            bool isPromised = sign == riduviText || promised.find(sign) != promised.npos;
            EXPECT_TRUE(NamesNoOther(promised, sign))
                << '"' << name << "\" brings " << sign << ", and another currency is named:\n"
                << promised;
            EXPECT_TRUE(!isPromised || Says(promised, -paid))
                << '"' << name << "\" brings " << sign << (-paid).ToString() << " beside the words:\n"
                << promised;
            continue;
        }
        for (const std::string& text : {said, saidBefore})
            EXPECT_TRUE(text.empty() || (Says(text, paid) && text.find(sign) != text.npos))
                << '"' << name << "\" takes " << sign << paid.ToString() << ", and says:\n"
                << text;
    }
    UIBasePanel* panel = UIBasePanel::ActivePanel();
    if (!panel || panel == below || !saidBefore.empty()) return;
    Frame(0.6);
    for (UIButtonBase* next : ButtonsOn(*panel->panel))
        if (HasPrice(*next) || next->object().name == "collect") return Press(*next, *panel->panel, said);
}

void Presses::PressAllOn(const std::function<void()>& openPanel) {
    std::set<std::string> pressed;
    auto isNew = [&](const UIButtonBase* button) {
        std::string kind = button->object().name;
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
        if (next != buttons.end()) Press(**next, *panel->panel);
        Frame(0.3);
        if (next == buttons.end() || UIBasePanel::ActivePanel() != panel) ClearStage();
        if (next == buttons.end()) return;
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
        prize.prize->chance = 0;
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
    Open(SimulationOrigin::MainSimulation);
    PressAllOnTabs();
    PressAllOnPanels();
    GameController::LoadView(GameViewID::ASCENSION);
    Pass(1, 0.1);
    PressAllOnTabs();
    EXPECT_GT(asked, 20);
}

TEST_F(Presses, TakeAndBringWhatIsSaidInTheShop) {
    Open(SimulationOrigin::MainSimulation);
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
    Open(SimulationOrigin::Dinosaurs);
    PressAllOnTabs();
    PressAllOnPanels();
    EXPECT_GT(asked, 20);
}

TEST_F(Presses, TakeAndBringWhatIsSaidInAnEvent) {
    StartProgram();
    LteServer::openedfromDebug = true;   // whatever the calendar says
    LteServer::ForceEvent("tea");
    OpenWithoutScene();
    PassUntil([] { return LteServer::ServerConnectedAndHasTime() && LteServer::lte(); });
    Simulation::Start(SimulationOrigin::Event, LteServer::lte()->id);
    AllWorlds::Open("EventGame");
    for (ItemInfo* item : Earners()) item->SetOwned(1);
    Calculator::CallOnUpdate();
    Pass(2, 0.1);
    ClearStage();
    ADBoostButton::UseFreeBoost();
    PressAllOnTabs();
    PressAllOnPanels();
    EXPECT_GT(asked, 10);
}

TEST_F(Presses, TakeAndBringWhatIsSaidInTheBeyond) {
    Open(SimulationOrigin::Beyond);
    PressAllOnTabs();
    PressAllOnPanels();
    EXPECT_GT(asked, 20);
}

}   // namespace game
