#include "core/Currencies.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/ShootingStarController.h"
#include "engine/base/Random.h"
#include "gallery/widgets/SpareBanks.h"
#include "items/ItemInfo.h"
#include "support/Stage.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;
using namespace game;

namespace {

class Banks : public Stage {
protected:
    Banks() {
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        engine::random().Seed(1);
        group.Init();
        Frame();
    }
    static std::string Shown(CurrencyType type) { return BankGroupUI::GetBank(type)->textBankAmount->Text(); }

    UIManager& root = BuildUI(scene);
    BankGroupUI& group = AddRect(root, "banks").object().Add<BankGroupUI>();
};

}   // namespace

TEST_F(Banks, CountUpToLargeAmounts) {
    Calculator::SetBank(Cry::MakeA(100));
    Frame();
    EXPECT_EQ(Shown(CurrencyType::ZEZ), "100");
    Calculator::SetBank(Cry::MakeA(101));
    Frame();
    EXPECT_LT(BankGroupUI::GetBank(CurrencyType::ZEZ)->DisplayBank(), 101);
    Calculator::SetBank(Cry::MakeA(200));
    Frame();
    BigNumber shown = BankGroupUI::GetBank(CurrencyType::ZEZ)->DisplayBank();
    EXPECT_GT(shown, 100);
    EXPECT_LT(shown, 200);
    Pass(2);
    EXPECT_EQ(Shown(CurrencyType::ZEZ), "200");
}

TEST_F(Banks, TheSignOfOneThatDoesNotSufficeShakesWhileItsAmountCounts) {
    const UIBankView& bank = *BankGroupUI::GetBank(CurrencyType::ZEZ);
    Vector2 rest = bank.targetPoint->AnchoredPosition();
    Calculator::SetBank(Cry::MakeA(123456));
    Calculator::OnCantAfford.Raise(bank.cryIdx);
    Pass(0.1);
    EXPECT_GT(glm::distance(bank.targetPoint->AnchoredPosition(), rest), 1);
    Pass(1);
    EXPECT_EQ(bank.targetPoint->AnchoredPosition(), rest);
}

TEST_F(Banks, ShowWhatThereIs) {
    EXPECT_TRUE(BankGroupUI::GetBank(CurrencyType::ZEZ)->object().IsActive()) << "a new player sees what to earn";
    EXPECT_FALSE(BankGroupUI::GetBank(CurrencyType::IDEA)->object().IsActive());
    EXPECT_EQ(BankGroupUI::GetBank(CurrencyType::DINO), nullptr) << "of another simulation";
    Calculator::SetBank({0, 7, 0, 0, 0, 0, 0, 0});
    Frame();
    EXPECT_EQ(Shown(CurrencyType::IDEA), "7");
}

TEST_F(Banks, ShowFragmentsOfConstellationsLikeACurrency) {
    ItemInfo& fragments = ItemInfo::RegisterMe({.type = "stat_constellation_currency"});
    const UIBankView& bank = *BankGroupConstellation::AddTo(root.object()).constellationUI;
    Frame();
    EXPECT_FALSE(bank.object().IsActive());
    fragments.SetOwned(7);
    Frame();
    EXPECT_EQ(bank.textBankAmount->Text(), "7");
}

TEST_F(Banks, FlashForPurchasesInTheMainSimulationAlone) {
    const SceneObject& rate = BankGroupUI::GetBank(CurrencyType::ZEZ)->textIncomePerSecond->object();
    ItemInfo& bought = ItemInfo::RegisterMe({.type = "item_rna", .category = CategoryType::UPGRADE});
    for (auto simulation : {SimulationOrigin::MainSimulation, SimulationOrigin::Event}) {
        GameScene::SetSimulation(simulation);
        Calculator::OnPurchase.Raise({.item = &bought});
        EXPECT_EQ(rate.Scale().x > 1, simulation == SimulationOrigin::MainSimulation);
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        Pass(1);
    }
}

TEST_F(Banks, ShowVaradodizFromWhenThePlayerHasMetThem) {
    const SceneObject& bank = BankGroupUI::GetBank(CurrencyType::PREMIUM)->object();
    Calculator::SetBank(Cry::MakeC(5));
    Frame();
    EXPECT_FALSE(bank.IsActive()) << "there is nothing yet to spend them on";
    ItemInfo::RegisterMe({.type = "item_eukayoitc_cell"}).SetOwned(1);
    Frame();
    EXPECT_TRUE(bank.IsActive());
    Calculator::SetBank({});
    Frame();
    EXPECT_TRUE(bank.IsActive()) << "whoever has spent the last one sees so";
}

TEST_F(Banks, VaradodizAreCountedInWholeOnesAndSpentAtOnce) {
    ItemInfo::RegisterMe({.type = "item_eukayoitc_cell"}).SetOwned(1);
    Calculator::SetBank(Cry::MakeC(100));
    Pass(0.5);
    std::string shown = Shown(CurrencyType::PREMIUM);
    EXPECT_EQ(shown.find_first_not_of("0123456789"), std::string::npos) << shown;
    EXPECT_GT(std::stoi(shown), 40);
    EXPECT_LT(std::stoi(shown), 100);
    Calculator::SetBank(Cry::MakeC(30));
    Frame();
    EXPECT_EQ(Shown(CurrencyType::PREMIUM), "30");
}

TEST_F(Banks, CurrencyFliesToTheFirstOfItsGoalsThatIsShown) {
    CanvasRect &bank = AddRect(root, "bits"), &door = AddRect(root, "way into the engine");
    for (CanvasRect* goal : {&bank, &door}) UIPopupManager::SetTarget(CurrencyType::SINGULARITY_SHARD, *goal);
    auto goal = [&] { return &root.Popups->GetCurrencyTarget(CurrencyType::SINGULARITY_SHARD); };
    EXPECT_EQ(goal(), &bank);
    bank.object().SetActive(false);
    EXPECT_EQ(goal(), &door);
    bank.object().SetActive(true);
    EXPECT_EQ(goal(), &bank);
}

TEST_F(Banks, OnlyWhatIsShortPulses) {
    auto size = [](CurrencyType type) { return BankGroupUI::GetBank(type)->textBankAmount->object().Scale().x; };
    Calculator::OnCantAfford.Raise(2);
    EXPECT_EQ(size(CurrencyType::IDEA), 1) << "the bank is still hidden";
    Calculator::SetBank({5, 5, 5, 0, 0, 0, 0, 0});
    Frame();
    Calculator::OnCantAfford.Raise(2);
    EXPECT_GT(size(CurrencyType::IDEA), 1);
    EXPECT_EQ(size(CurrencyType::ZEZ), 1);
    Pass(0.7);
    EXPECT_EQ(size(CurrencyType::IDEA), 1);
}

TEST_F(Banks, APopupCanGoFromOnePlaceToAnotherAndARankCanSparkle) {
    root.Popups->ShowUIPopupAndMove("On its way", {200, 300}, {500, 300});
    const UIPopup& popup = *FindLoaded<UIPopup>();
    float start = RectOf(popup.object()).AreaOnScreen().Center().x;
    Pass(0.5);
    EXPECT_GT(RectOf(popup.object()).AreaOnScreen().Center().x, start);
    Pass(2);
    EXPECT_EQ(root.Popups->ActiveCount(), 0);

    root.Popups->ShowRankUpParticles({300, 300});
    EXPECT_TRUE(root.Popups->object().FindChild("rank-up"));
    Pass(1.5);
    EXPECT_FALSE(root.Popups->object().FindChild("rank-up"));
}

TEST_F(Banks, ASumStaysBelowWhatStandsAboveIt) {
    group.object().SetActive(false);
    CanvasRect& card =
        AddRect(root, "card").SetAnchors(BOTTOM_LEFT).SetSize({300, 100}).SetAnchoredPosition({600, 500});
    card.object().Add<Image>();
    Frame();
    for (float below : {8, 30, 70, 130}) {
        root.Popups->ShowCurrencyMessage("<sprite=0>12", {600, card.AreaOnScreen().min.y - below});
        const UIPopup& popup = *FindLoaded<UIPopup>();
        for (int step = 0; step < 14; ++step) {
            Pass(0.1);
            EXPECT_LE(RectOf(popup.object()).AreaOnScreen().Center().y, card.AreaOnScreen().min.y - 8) << below;
        }
        Pass(1);
    }
}

TEST_F(Banks, ASumBesideTheEdgeIsSeenWhole) {
    for (float x : {20.f, RectOf(root.Popups->object()).AreaOnScreen().max.x - 20}) {
        root.Popups->ShowCurrencyMessage("<sprite=0>123,456,789", {x, 300});
        const UIPopup& popup = *FindLoaded<UIPopup>();
        for (int step = 0; step < 14; ++step) {
            Pass(0.1);
            float middle = RectOf(popup.object()).AnchoredPosition().x, half = popup.text->NaturalSize().x / 2;
            EXPECT_GE(middle - half, 0);
            EXPECT_LE(middle + half, RectOf(root.Popups->object()).Width());
        }
        Pass(1);
    }
}

TEST_F(Banks, ASumWhoseBankIsHiddenMeanwhileGoesOutWhereItIs) {
    root.Popups->ShowCurrencyMessage("<sprite=0>12", {600, 300});
    Pass(1);
    EXPECT_EQ(root.Popups->ActiveCount(), 1);
    group.object().SetActive(false);
    Pass(0.8);
    EXPECT_EQ(root.Popups->ActiveCount(), 0);
}

TEST_F(Banks, TheFirstSumFliesToTheBankThatItMakesAppear) {
    root.Popups->ShowCurrencyMessage("<sprite=1>7", {600, 300}, CurrencyType::IDEA);
    Calculator::SetBank({0, 7, 0, 0, 0, 0, 0, 0});
    const UIPopup& popup = *FindLoaded<UIPopup>();
    Vector2 last(0);
    for (int step = 0; step < 200 && popup.object().IsActive(); ++step) {
        last = RectOf(popup.object()).AreaOnScreen().Center();
        Frame();
    }
    const CanvasRect& bank = *BankGroupUI::GetBank(CurrencyType::IDEA)->targetPoint;
    EXPECT_LT(glm::distance(last, bank.AreaOnScreen().Center()), 40);
}

TEST_F(Banks, AmountsFlyInAsBurstsOfIcons) {
    Calculator::SetBank({5, 5, 0, 0, 0, 0, 0, 0});
    Frame();
    UIPopupManager& popups = *root.Popups;
    popups.CryExplosion({3, 5, 0, 0, 0, 0, 0, 0}, {600, 300}, 120, false, {.spawnDuration = 0.1_s});
    Pass(0.2);
    EXPECT_EQ(popups.ActiveCount(), 8) << "two bursts of four";
    Pass(1.2);
    EXPECT_EQ(popups.ActiveCount(), 0);
    for (SimulationOrigin simulation : {SimulationOrigin::MainSimulation, SimulationOrigin::Dinosaurs})
        for (const Currency& currency : CurrenciesOf(simulation)) {
            if (currency.bank == Currency::Bank::OF_ENGINE || currency.bank == Currency::Bank::HIDDEN) continue;
            popups.CryExplosion(Cry::Replace({}, currency.slot, 5), {600, 300}, 5, false, {.spawnDuration = 0.1_s});
            Pass(0.2);
            EXPECT_GT(popups.ActiveCount(), 0) << currency.word << " doesn't fly";
            popups.ClearAllPopups();
        }

    popups.ShowCurrencyMessage("<sprite=0>12", {600, 300});
    Pass(1);
    EXPECT_EQ(popups.ActiveCount(), 1);
    Pass(1.2);
    EXPECT_EQ(popups.ActiveCount(), 0);
    popups.ShowCurrencyMessage("<sprite=0>12", {600, 300}, CurrencyType::ZEZ, {.fadeOut = 0.4_s});
    Pass(0.5);
    EXPECT_GT(scene.Find<UIPopup>()->Get<CanvasGroup>()->Alpha(), 0.5f);
    Pass(0.6);
    EXPECT_EQ(scene.Find<UIPopup>()->Get<CanvasGroup>()->Alpha(), 0);
    Pass(1.2);
    ShootingStarController::isClickBoosted = true;   // then the amount has a colour of its own
    popups.ShowCurrencyMessage("<sprite=0>12", {600, 300});
    Pass(1.7);
    EXPECT_EQ(scene.Find<UIPopup>()->text->Text(), "<sprite=0>") << "what has been read stays behind";
    Pass(0.5);
    ShootingStarController::isClickBoosted = false;
    popups.ShowFloatingPopup("Look!", {600, 300});
    popups.CurrencyExplosion(CurrencyType::ZEZ, 50, {600, 300}, {});
    Pass(0.3);
    popups.ClearAllPopups();
    Pass(0.3);
    EXPECT_EQ(popups.ActiveCount(), 0);
}

TEST_F(Banks, WhateverFloatsIsSeenForMostOfItsWayAndThenGone) {
    group.object().SetActive(true);
    UIPopupManager& popups = *root.Popups;
    Calculator::SetBank({5, 5, 0, 0, 0, 0, 0, 0});
    Frame();
    Vector2 place{600, 300};
    CanvasRect& goal = AddRect(root, "goal").PlaceAt(CENTER, {0, 0}, {20, 20});
    for (const auto& [what, show] : std::vector<std::pair<const char*, std::function<void()>>>{
             {"a note", [&] { popups.ShowFloatingPopup("Look!", place); }},
             {"a note of two taps", [&] { popups.ShowFloatingPopup("Look!", place, {.isDoubleTap = true}); }},
             {"a note on its way", [&] { popups.ShowUIPopupAndMove("Look!", place, place + Vector2(50)); }},
             {"a sum", [&] { popups.ShowCurrencyMessage("<sprite=1>12", place, CurrencyType::IDEA); }},
             {"an icon", [&] { popups.ShowCurrencyIcon(CurrencyType::IDEA, place); }},
             {"an icon that comes back", [&] { popups.ShowCurrencyIconReverse(CurrencyType::IDEA, place); }},
             {"a prize", [&] { popups.ShowRewardIcon(FindInlineSprite(0), place, goal); }}}) {
        show();
        const UIPopup& popup = *FindLoaded<UIPopup>();
        int steps = 0, seen = 0;
        for (; popups.ActiveCount() > 0 && steps < 150; ++steps) {
            seen += popup.Get<CanvasGroup>()->Alpha() > 0.5f;
            Pass(0.05);
        }
        EXPECT_LT(steps, 150) << what << " stays for ever";
        EXPECT_GT(seen, steps / 2) << what << " is hardly seen";
    }
}

// Whatever pays shows the sign of the bank to which it flies.
TEST_F(Banks, IconsAreThoseOfTheirCurrency) {
    for (const Currency& currency : CurrenciesOf(SimulationOrigin::MainSimulation)) {
        if (currency.bank == Currency::Bank::HIDDEN) continue;
        root.Popups->ShowCurrencyIcon(currency.type, {600, 300});
        EXPECT_EQ(FindLoaded<UIPopup>()->text->Text(), currency.icon) << currency.word;
        root.Popups->ClearAllPopups();
        root.Popups->ShowCurrencyIconReverse(currency.type, {600, 300});
        EXPECT_EQ(FindLoaded<UIPopup>()->text->Text(), currency.icon) << currency.word;
        root.Popups->ClearAllPopups();
    }
}
