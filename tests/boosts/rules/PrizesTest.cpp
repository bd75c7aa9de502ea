#include "boosts/rules/ChargeSchedule.h"
#include "boosts/rules/FlyingPrize.h"
#include "boosts/rules/Supercharge.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemInfo.h"
#include "items/ItemMatchers.h"
#include "support/services/Online.h"

using namespace engine;
using namespace game;
using enum FlyingPrize::Kind;
using enum SimulationOrigin;

namespace {

class Prizes : public Online {
protected:
    // Gives the player some of everything that earns, and what improves it.
    static void OwnEarners(size_t count) {
        for (auto& [id, item] : ItemInfo::items()) {
            bool earns = item->IsGenerator() || item->nodeType == NodeType::PROGRESS_BAR;
            if (!earns || item->origin != GameScene::Simulation() || count == 0) continue;
            --count;
            item->SetOwned(500);
            item->running = true;
            item->automationLevel = 1;
            for (const ItemEffect& upgrade : ItemInfoCacher::GetEffectsOn(id)) upgrade.item->SetOwned(1);
        }
        Calculator::CallOnUpdate();
    }
    static Cry IncomeOf(double seconds) {
        return Calculator::CalculateAddedIncome(seconds) + Calculator::CalculateAddedProgIncome(seconds, true);
    }
};

}   // namespace

TEST_F(Prizes, AreWorthSecondsOfIncome) {
    struct Case {
        SimulationOrigin simulation;
        FlyingPrize::Kind kind;
        int reboots;
        double chance, seconds, share;
    };
    for (auto [simulation, kind, reboots, chance, seconds, share] :
         {Case{MainSimulation, ADSuperCell, 0, 0, 210, 1. / 6},
          {MainSimulation, ADSuperCell, 1, 0.74, 210, 1},
          {MainSimulation, AdSuperCellTree, 1, 0.76, 210, 1. / 6},
          {Dinosaurs, AD_FlyingDino, 0, 0.71, 150, 1. / 6},
          {Beyond, AD_FlyingDino, 0, 0.71, 150, 1. / 16},
          {Beyond, AD_FlyingAsteroid, 0, 0.69, 150, 1},
          {Beyond, ADSuperCellOrbit, 0, 0.76, 210, 1. / 6}}) {
        SCOPED_TRACE(fmt::format("kind {} in simulation {}", int(kind), int(simulation)));
        OpenWithoutScene(simulation);
        ItemInfo::FindItem("stat_ascend").SetOwned(reboots);
        OwnEarners(3);
        Pass(0.1);
        FlyingPrize prize(kind);
        prize.chance = chance;
        Cry income = IncomeOf(seconds);
        Cry::Slot most = Cry::SelectSingleMax(income);
        ASSERT_GT(most.value, 1000);
        EXPECT_NEAR((prize.Worth().GetField(most.field) / most.value).ToDouble(), share, 1e-6);
    }
}

TEST_F(Prizes, ArePaidOnceAndOnlyInTheirSimulation) {
    OpenWithoutScene(Beyond);
    Calculator::SetBank({});
    FlyingPrize prize(AD_FlyingAsteroid), late(AD_FlyingAsteroid);
    prize.Pay(Cry::MakeA(1));
    prize.Pay(Cry::MakeA(1));
    EXPECT_EQ(Calculator::bank().a, 100) << "an asteroid's least";
    EXPECT_EQ(ItemInfo::FindItem("stat_quantum_charge").owned(), 1);
    OpenWithoutScene();
    EXPECT_FALSE(late.Pay(Cry::MakeA(1)));
}

TEST_F(Prizes, OfTheEventAboutMoneyAreOnlyEverRaised) {
    LteServer::masterLteData = std::vector<LTEData>{{.LTE_Name = "money", .countsMoney = true}};
    GoOnline();
    LteServer::ForceEvent("money");
    LteServer::ForceReloadEventParams();
    auto worth = [] {
        GameScene::SetSimulation(SimulationOrigin::Event);
        LTEData::playing = LteServer::loadedData();
        BigNumber amount = FlyingPrize(AdSuperCellTree).Worth().a;
        LTEData::playing = nullptr;
        GameScene::SetSimulation(MainSimulation);
        return amount.ToDouble();
    };
    EXPECT_NEAR(worth(), 0.01 / 6, 1e-9);
    EXPECT_EQ(FlyingPrize(AdSuperCellTree).Worth().a, 100) << "elsewhere";
    ItemInfo::FindItem("item_amino_acid").SetOwned(1);
    Calculator::CallOnUpdate();
    EXPECT_GT(worth(), 0.01);
    EXPECT_LT(worth(), 100);
}

TEST(ChargeSchedule, BeginsAfterFiveSecondsAndThenWaitsLonger) {
    ChargeSchedule schedule;
    std::vector<int> waits{0};
    while (waits.size() < 200) {
        ++waits.back();
        if (schedule.Step(1)) waits.push_back(0);
    }
    EXPECT_EQ(waits[0], 6);
    auto [least, most] = std::minmax_element(waits.begin() + 1, waits.end() - 1);
    EXPECT_GT(*least, 25);
    EXPECT_LE(*most, 100);
    EXPECT_FALSE(ChargeSchedule::ChooseGarden(3, [](size_t) { return false; }));
    EXPECT_FALSE(ChargeSchedule::ChooseGarden(0, [](size_t) { return true; }));
}

TEST_F(Prizes, ASuperchargeComesToOneOfTheLastFiveAndFades) {
    OpenWithoutScene(Dinosaurs);
    SuperChargeDino& charges = *SuperChargeDino::instance();
    charges.BeginSuperChargeBoost();
    EXPECT_FALSE(charges.IsNodeSuperCharged());
    OwnEarners(9);
    std::vector<ItemInfo*> valid = charges.GetValidNodes();
    ASSERT_EQ(valid.size(), 9u);

    std::set<ItemInfo*> met;
    int secondsCharged = 0;
    ScopedConnection noting = SuperChargeDino::OnChanged.Connect([&](ItemInfo& bar) {
        met.insert(&bar);
        if (!charges.IsCharged(bar)) EXPECT_EQ(std::exchange(secondsCharged, 0), 61);
    });
    for (int second = 0; second < 12000; ++second) {
        charges.Step(1);
        secondsCharged += charges.IsNodeSuperCharged();
    }
    EXPECT_EQ(met, std::set(valid.begin() + 4, valid.end()));

    charges.BeginSuperChargeBoost();
    Lock::Hold panel = clocks().StandStill();
    charges.Step(1000);
    EXPECT_TRUE(charges.IsNodeSuperCharged()) << "nobody can tap it behind a panel";
}

TEST_F(Prizes, ASuperchargePaysItsBarsIncomeManyTimesForThirteenMinutes) {
    OpenWithoutScene(Dinosaurs);
    OwnEarners(1);
    SuperChargeDino& charges = *SuperChargeDino::instance();
    ItemInfo& bar = *charges.GetValidNodes().at(0);
    EXPECT_FALSE(charges.Tap(bar));
    charges.BeginSuperChargeBoost();
    EXPECT_TRUE(charges.Tap(bar));
    EXPECT_EQ(charges.SpeedOf(bar), 4);

    charges.StartSuper(bar, SuperChargeDino::STRONG);
    for (int second = 0; second < 700; ++second) {
        charges.Step(1);
        ASSERT_FALSE(charges.IsCharged(bar)) << "a tap would replace the stronger charge by the usual one";
    }
    charges.StartSuper(bar, SuperChargeDino::STRONG);
    Calculator::SetBank({});
    for (int step = 0; step < 779 * 50; ++step) charges.Step(Clocks::FIXED_STEP);
    EXPECT_EQ(charges.SpeedOf(bar), 30);
    EXPECT_NEAR(Calculator::bank().f / charges.IncomePerSecond().f, 779, 1) << "what the bank tells";
    charges.Step(60);
    EXPECT_EQ(charges.SpeedOf(bar), 1);
    Cry::Slot cycle = Cry::SelectSingleMax(bar.ProgressBarCompletePayment());
    EXPECT_NEAR((Calculator::bank().GetField(cycle.field) / cycle.value * bar.GetClock()).ToDouble(), 3000 * 7.5, 0.1);
}
