#include "economy/TapIncome.h"

#include "economy/Calculator.h"
#include "economy/ShootingStarController.h"
#include "support/FreshItems.h"
#include "support/Goods.h"
#include "support/Stage.h"

using namespace game;
using enum CurrencyType;
using enum EffectMetaType;

namespace {

class Taps : public Stage {
protected:
    FreshItems items;
};

}   // namespace

TEST_F(Taps, BringWhatUpgradesMakeOfThem) {
    EXPECT_EQ(TapIncome::ValueOf(ZEZ), 1);
    Goods({.type = "item_dna", .startOwned = 100, .baseIncomeRate = Cry::MakeA(10)});
    Goods({.type = "hand", .effects = {{"effect_zez_offer", 2}}, .startOwned = 2});
    Goods({.type = "thumb", .effects = {{"", 0.01, ENTROPY_TAP_PERCENT_MULT}}, .startOwned = 1});
    Goods({.type = "fist", .effects = {{"effect_zez_tap", 0.5}}, .startOwned = 2});
    EXPECT_EQ(TapIncome::ValueOf(ZEZ), (1 + 4 + 10) * 2);
    EXPECT_EQ(TapIncome::ValueOf(IDEA), 1);
    EXPECT_EQ(Calculator::bank(), Cry::zero) << "a question pays nothing";

    EXPECT_EQ(TapIncome::Pay(ZEZ, 10).amount, Cry::MakeA(300));
    EXPECT_EQ(Calculator::bank(), Cry::MakeA(300));
    ShootingStarController::isClickBoosted = true;
    EXPECT_EQ(TapIncome::Pay(IDEA, 10).amount, Cry::MakeB(300));
    ShootingStarController::isClickBoosted = false;
    Pass(1.1);
    EXPECT_EQ(Calculator::IncomePerSecond().b, 300) << "the last second counts them";
}

TEST_F(Taps, OfAnEventAreStrengthenedByTheEventAlone) {
    GameScene::SetSimulation(SimulationOrigin::Event);
    Statistic("stat_enhancement_level", 2);
    Statistic("stat_event_rerun_boost");
    Goods({.type = "module", .effects = {{"", 4, ENTROPY_TAP_MULT}, {"", 9, ENTROPY_TAP_FLAT}}, .startOwned = 1});
    EXPECT_EQ(TapIncome::ValueOf(ZEZ), 2);
    Goods({.type = "hand", .effects = {{"effect_zez_offer", 3}}, .startOwned = 1});
    Goods({.type = "fist", .effects = {{"effect_zez_tap", 0.5}}, .startOwned = 3});
    EXPECT_EQ(TapIncome::ValueOf(ZEZ), (2 + 3 * 2) * 1.5);
    Goods({.type = "machine",
           .origin = SimulationOrigin::Event,
           .nodeType = NodeType::PROGRESS_BAR,
           .startOwned = 1,
           .baseIncomeRate = Cry::MakeA(1000),
           .dVar3 = 10});
    EXPECT_EQ(TapIncome::ValueOf(ZEZ), (2 + 3 * 2 + 0.05 * 100 * 2) * 1.5) << "a bar's share is that of any generator";
}

TEST_F(Taps, CanBeDoubled) {
    Goods({.type = "spike", .effects = {{"", 1, ENTROPY_TAP_CRIT}}, .startOwned = 1});
    EXPECT_EQ(TapIncome::Pay(ZEZ, 1, true).amount, Cry::MakeA(2));
    EXPECT_EQ(TapIncome::Pay(ZEZ).amount, Cry::MakeA(1));
    EXPECT_FALSE(TapIncome::Pay(IDEA, 1, true).isCritical);
}

TEST_F(Taps, InTheBeyondBringAPartOfWhatItsBodiesPay) {
    GameScene::SetSimulation(SimulationOrigin::Beyond);
    ItemInfo::RegisterMe({.type = "sun",
                          .origin = SimulationOrigin::Beyond,
                          .nodeType = NodeType::PROGRESS_BAR,
                          .startOwned = 1,
                          .baseIncomeRate = Cry::MakeA(1000),
                          .dVar3 = 10});
    Statistic("s_ecliptic", 1);
    ItemInfo::RegisterMe({.type = "constellation_pisces", .levels = {0, 5, 1}});
    EXPECT_DOUBLE_EQ(TapIncome::ValueOf(ZEZ).ToDouble(), float(2.4) * 4 * 2.0);
}
