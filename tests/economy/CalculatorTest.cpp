/*
 * Exercises the bank and the running income of Calculator: a test sets up goods, lets simulated
 * time pass and reads the balance. Bank, totals and purchase order are static, so the fixture puts
 * them back to their starting state before every test. Tests about income over time call
 * EconomyLoop::instance() before time passes; others go straight to Calculator. The amounts are
 * small enough to work out by hand.
 */
#include "economy/Calculator.h"

#include "core/Constants.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseOrder.h"
#include "economy/TimeManager.h"
#include "support/FreshItems.h"
#include "support/Goods.h"
#include "support/Stage.h"

using namespace game;
using CategoryType::RESEARCH;
using enum SimulationOrigin;

namespace {

class Economy : public Stage {
protected:
    Economy() {
        // The member items is built before this body runs, so the reset already finds the fresh
        // registry. isAscending must be false as well, since purchases are not paid from the
        // bank's entropy while it is true.
        Calculator::InvalidateGameplayCaches();
        Calculator::isAscending = false;
    }

    FreshItems items;
};

}   // namespace

TEST_F(Economy, GeneratorsPayInEveryStep) {
    Goods({.type = "item_dna", .startOwned = 5, .baseIncomeRate = Cry::MakeA(2)});
    Goods({.type = "card", .nodeType = NodeType::MANAGER, .startOwned = 5, .baseIncomeRate = Cry::MakeA(2)});
    EconomyLoop::instance();
    Frame();   // the economy starts in this frame
    // One step of 0.02 s at 5 x 2 = 10 a second brings 0.2. The manager card has the same numbers
    // but adds nothing, or it would be 0.4.
    Pass(0.02, 0.02);
    EXPECT_EQ(Calculator::bank().a, 0.2);
    Pass(0.98, 0.02);
    EXPECT_EQ(Calculator::IncomePerSecond(), Cry::MakeA(10));
    EXPECT_EQ(Calculator::bank().a, 10);

    // Half a second at 10 and half a second at 20 give 5 + 10 = 15, so the rate follows the last
    // second and not what is owned now.
    Pass(0.5, 0.02);
    ItemInfo::FindItem("item_dna").SetOwned(10);
    Pass(0.5, 0.02);
    EXPECT_EQ(Calculator::IncomePerSecond(), Cry::MakeA(15)) << "it tells what really came in";
}

TEST_F(Economy, WhatMultipliesIncomesCountsFromTheNextStepOn) {
    Goods({.type = "item_dna", .startOwned = 1, .baseIncomeRate = Cry::MakeA(10)});
    ItemInfo& upgrade = Goods({.type = "helix", .category = RESEARCH, .effects = {{"item_dna", 1}}});
    EconomyLoop::instance();
    Frame();
    auto earnInAStep = [this] {
        BigNumber before = Calculator::bank().a;
        Pass(0.02, 0.02);
        return (Calculator::bank().a - before).ToDouble();
    };
    EXPECT_NEAR(earnInAStep(), 0.2, 1e-9);
    upgrade.SetOwned(1);   // a gift, not a purchase
    EXPECT_NEAR(earnInAStep(), 0.4, 1e-9);
    // The boost is added to 1, so a value of 1 doubles the income once more, from 0.4 to 0.8.
    Constants::BOOST_PRODUCTION = 1;
    EXPECT_NEAR(earnInAStep(), 0.8, 1e-9);
}

TEST_F(Economy, SpeedEffectsReachIncomesInTwoWays) {
    ItemInfo& dna = Goods({.type = "item_dna", .startOwned = 1, .baseIncomeRate = Cry::MakeA(10)});
    ItemInfo& clock =
        Goods({.type = "clock", .category = RESEARCH, .effects = {{"effect_game_speed", 0.5}}, .startOwned = 3});
    // The three clocks of 0.5 enter the income twice: PRODUCTION_RATE takes one of them, 1 + 0.5 =
    // 1.5, and the other factor takes all, 1 + 3 x 0.5 = 2.5. With dVar3 at 1, PRODUCTION_RATE
    // takes all three, too.
    Calculator::CalculateBoost();
    EXPECT_EQ(Constants::PRODUCTION_RATE, 1.5);
    EXPECT_EQ(dna.incomeRate().a, 10 * 1.5 * 2.5) << "as speed of the simulation, every one counts";
    clock.dVar3 = 1;
    Calculator::CalculateBoost();
    EXPECT_EQ(Constants::PRODUCTION_RATE, 2.5);
}

TEST_F(Economy, OnlyGainsOfTheMainSimulationAddToItsTotals) {
    ItemInfo& thisRun = Statistic("stat_entropy_this_sim");
    // Rises count and falls do not: 0 to 100 adds 100, the fall to 40 adds nothing, and 40 to 100
    // adds 60, which makes 160.
    Calculator::SetBank(Cry::MakeA(100));
    Calculator::SetBank(Cry::MakeA(40));
    Calculator::SetBank(Cry::MakeA(100));
    EXPECT_EQ(Calculator::statTotal, 160);
    EXPECT_EQ(thisRun.BigOwned(), 160);
    GameScene::SetSimulation(Beyond);
    Calculator::SetBank(Cry::MakeA(1000));
    EXPECT_EQ(Calculator::statTotal, 160);
}

TEST_F(Economy, StatisticsFollowTheBankAndTheRun) {
    ItemInfo &entropy = Statistic("stat_entropy"), &seconds = Statistic("stat_time_this_sim");
    Calculator::SetBank(Cry::MakeA(7));
    TimeManager::instance().totalTimeCurSim = engine::Duration::Seconds(95);
    EconomyLoop::instance().Advance(0.02);
    EXPECT_EQ(entropy.owned(), 7);
    EXPECT_EQ(seconds.owned(), 95);
}

TEST_F(Economy, AMistakeTakesNothingFromTheBank) {
    const Cry had{5, 6, 7, 8, 9, 10, 11, 12};
    Calculator::SetBank(had);
    Calculator::GivePayment({BigNumber::Infinity(), BigNumber::NaN(), 1, NAN, 0, INFINITY, 0, 0});
    EXPECT_EQ(Calculator::bank(), had + Cry::MakeC(1.0));
    EXPECT_TRUE(Calculator::statTotal.IsFinite());
}

TEST_F(Economy, AGiftIsPaidAtOnceAndShownLater) {
    Calculator::SetBank(Cry::MakeA(10));
    Calculator::GivePaymentAfterDelay(Cry::MakeA(5));
    EXPECT_EQ(Calculator::bank().a, 15);
    EXPECT_EQ(Calculator::ShownBank().a, 10);
    Pass(2.1);
    EXPECT_EQ(Calculator::ShownBank().a, 15);

    Calculator::GivePaymentAfterDelay(Cry::MakeC(5.0));
    // The purchase empties the bank while 5 are still on their way to the display. Bank less what
    // is on its way would be -5, so the shown amount has to stop at 0.
    EXPECT_TRUE(Calculator::BuyPrice(Cry::MakeC(5.0)));
    EXPECT_EQ(Calculator::ShownBank().c, 0) << "spent before it arrived, it is no debt";
}

TEST_F(Economy, ANewSaveStartsWithTheVaradodizOnly) {
    Calculator::SetBank({5, 6, 7, 8, 9, 10, 11, 12});
    Calculator::SetPurchaseOrder(PurchaseOrder::Hundred);
    Calculator::InvalidateGameplayCaches();
    EXPECT_EQ(Calculator::bank(), Cry::MakeC(7));
    EXPECT_EQ(Calculator::statTotal, 0);
    EXPECT_EQ(Calculator::purchaseOrder(), PurchaseOrder::One);
    Calculator::SetPurchaseOrder(PurchaseOrder(7));
    EXPECT_EQ(Calculator::purchaseOrder(), PurchaseOrder::One) << "there is no such button";
}

TEST_F(Economy, ABrokenNumberOfVaradodizIsMendedInPlay) {
    EconomyLoop::instance();
    for (auto [broken, whole] : {std::pair(12.5, 12), {-3, 0}, {7, 7}}) {
        Calculator::SetBank(Cry::MakeC(broken));
        Pass(0.1);
        EXPECT_EQ(Calculator::bank().c, whole);
    }
}

TEST_F(Economy, TapsHaveALimitBySecond) {
    EconomyLoop& loop = EconomyLoop::instance();
    auto accepted = [&] {
        int count = 0;
        for (int i = 0; i < 200; ++i) count += loop.AllowTapInput();
        return count;
    };
    EXPECT_EQ(accepted(), 50);
    Pass(1.1);
    EXPECT_EQ(accepted(), 50);
}

TEST_F(Economy, AnExtinctionKeepsTheBankEmpty) {
    GameScene::SetSimulation(Event);
    Goods({.startOwned = 5, .baseIncomeRate = Cry::MakeA(2)});
    Calculator::SetBank({5, 6, 7, 8, 9, 10, 11, 12});
    EconomyLoop::instance().KillBank(25);
    // The extinction lasts 25 s. At 24.9 s an income of 10 a second has still left no trace, and
    // the third currency is spared; at 26.9 s income stays in the bank again.
    Pass(24.9);
    EXPECT_EQ(Calculator::bank(), Cry::MakeC(7));
    Pass(2);
    EXPECT_GT(Calculator::bank().a, 0);
}
