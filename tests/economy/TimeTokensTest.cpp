#include "economy/TimeTokens.h"

#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "items/ItemRegistration.h"
#include "support/FreshItems.h"
#include "support/Stage.h"

using namespace game;
using enum ChronosUpgradeType;

namespace {

class ChronosTicks : public Stage {
protected:
    FreshItems items;
};

}   // namespace

TEST_F(ChronosTicks, AreToldWhenTheyAreComplete) {
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    int ticks = 0;
    engine::ScopedConnection listener = TickController::onTick.Connect([&] { ++ticks; });
    TimeManager& time = TimeManager::instance();
    for (double seconds : {0., 9., 10., 11., 35., 39.}) {
        time.totalTimeCurSim = engine::Duration::Seconds(seconds);
        TickController::Update();
    }
    EXPECT_EQ(ticks, 2) << "once, however many there were";
    ItemInfo::RegisterMe({.type = "a_tick_multiplier_0",
                          .effects = {{"", 10, EffectMetaType::TIME_CRYSTAL_TICK_POWER}},
                          .startOwned = 1});
    TickController::AfterResearchChange();
    EXPECT_EQ(TickController::SecondsForTicks(25), 30);
    EXPECT_EQ(TickController::totalTicks(), 9) << "of the interval in which the run is, nine seconds have passed";
    EXPECT_EQ(TickController::ConvertTimeToTicks(TickController::ConvertTicksToTime(3)), 3);
}

TEST(ChronosUpgrades, GrowDearerInTheirOwnWays) {
    struct Case {
        ChronosUpgradeType type;
        int level;
        double cost;   // or what the level gives
    };
    for (auto [type, level, cost] : {Case{Preload, 0, 10},
                                     {Preload, 3, 1e4},
                                     {Preload, 4, 25000},
                                     {Preload, 6, 1e5},
                                     {TimeCrystals, 2, 1e4},
                                     {CrystalYield, 0, 1e4},
                                     {CrystalYield, 7, 1e8},
                                     {EntropyChamberPower, 3, 2.5e7},
                                     {MetabitChamberPower, 1, 1e7}})
        EXPECT_EQ(ChronosUpgradeSystem::GetCost(type, level), cost) << int(type) << " " << level;
    for (auto [type, level, factor] : {Case{EntropyMetabitPower, 0, 1},
                                       {EntropyMetabitPower, 2, 1.1},
                                       {KnowledgeChamberPower, 0, 1},
                                       {KnowledgeChamberPower, 3, 8}})
        EXPECT_EQ(ChronosUpgradeSystem::GetPowerMultiplier(type, level), factor) << int(type) << " " << level;
    EXPECT_EQ(ChronosUpgradeSystem::GetCombinedPowerMultiplier(EntropyMetabitPower, 3, 1.5), 12);
    EXPECT_EQ(ChronosUpgradeSystem::GetUnlockId(TimeCrystals), "");
    for (ChronosUpgradeType type : {Preload, CrystalYield, EntropyChamberPower, MetabitChamberPower})
        EXPECT_TRUE(ChronosUpgradeSystem::IsUpgradeUnlock(ChronosUpgradeSystem::GetUnlockId(type))) << int(type);
    EXPECT_TRUE(ChronosUpgradeSystem::IsUpgradeUnlock("a_time_token_doubler_unlock"));
    EXPECT_FALSE(ChronosUpgradeSystem::IsUpgradeUnlock("stat_chronos_power_level"));
}
