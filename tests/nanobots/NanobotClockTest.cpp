#include <gmock/gmock.h>

#include "Fleet.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Simulation.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "economy/UpgradeStatsManager.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "nanobots/rules/UIHideNano.h"
#include "prestige/rules/RealityReboot.h"
#include "prestige/rules/UpgradeStatsStrings.h"
#include "prestige/rules/UpgradeTexts.h"
#include "save/SaveSystem.h"
#include "support/FreshItems.h"
#include "support/WholeGame.h"

using namespace game;
using namespace engine::literals;
using enum BoostTimerStates;
using Stats = NanobotUpgradeStats;

namespace {

struct NanobotClock : WholeGame {
    void Begin(int nanobots = 1) {
        OpenWithoutScene();
        OwnNanobots(nanobots);
    }
    // Lets long waits pass without frames.
    void Wait(int seconds) {
        for (int i = 0; i < seconds; ++i) EconomyLoop::instance().Advance(1);
    }
    void RunAndRest() {
        boostTimer().Trigger();
        Wait(30);
        ASSERT_EQ(boostTimer().state, COOLDOWN);
    }
    void GoTo(SimulationOrigin simulation) {
        SaveSystem::SaveGameAndWait();
        Simulation::Start(simulation);
    }
};

TEST(NanobotUpgrades, AddUpWithinTheirFamiliesAndStopAtTheirLimits) {
    struct Case {
        const char *id, *effectOn;
        double strength;
        double (*value)();
        double without, with;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"a_nanobot_tap_power_1", "", 3, Stats::GetTapPowerScale, 0.125, 1},
             {"some_module", "a_nanobot_tap_speed", 2, Stats::GetTapRatePerSecond, 3, 5},
             {"a_nanobot_tap_speedy", "", 2, Stats::GetTapRatePerSecond, 3, 3},
             {"a_nanobot_cooldown_0", "", 20, Stats::GetNanobotResetTimer_Seconds, 900, 60},
             {"a_nanobot_buy_speed_0", "", 2.5, Stats::GetBuyTickDurationSeconds, 2, 0.01},
             {"a_nanobot_move_speed_0", "", 2, Stats::GetConfiguredBuyTravelDurationSeconds, 1.5, 0},
             {"a_nanobot_duration_length_0", "", 2.5, [] { return Stats::GetActiveDuration().Seconds(); }, 30, 32},
             {"a_nanobot_generator_buy_count", "", 4, [] { return 1.0 * Stats::GetGeneratorBuyCount(); }, 1, 5}}) {
        SCOPED_TRACE(c.id);
        FreshItems items;
        ItemInfo& upgrade =
            ItemInfo::RegisterMe({.type = c.id, .effects = {{c.effectOn, c.strength, EffectMetaType::NANOBOT}}});
        EXPECT_EQ(c.value(), c.without);
        upgrade.SetOwned(1);
        EXPECT_EQ(c.value(), c.with);
        EXPECT_EQ(Stats::GetUpgradeDetailsForItem(upgrade).size(), c.with != c.without);
    }
}

TEST_F(NanobotClock, PaysTheSameTapsAtAnyFrameRate) {
    Begin(3);
    for (double frame : {1.0 / 20, 1.0 / 144}) {
        SCOPED_TRACE(frame);
        Calculator::SetBank({});
        int before = TapIncome::TapCount;
        boostTimer().ResetTimerToActive(false);
        boostTimer().Trigger();
        Pass(31, frame);
        EXPECT_EQ(TapIncome::TapCount - before, 9 * 30);
        EXPECT_NEAR(Calculator::bank().a.ToDouble(), 9 * 30 * 0.125, 1e-6);
        EXPECT_NEAR(boostTimer().timer, 899, 0.1);
    }
}

TEST_F(NanobotClock, LetsARunBeLongerThanTheCooldown) {
    Begin();
    for (int i = 0; i < 4; ++i) Own(fmt::format("a_nanobot_duration_length_{}", i), 3);
    Own("a_nanobot_cooldown_0", 20);
    boostTimer().Trigger();
    Wait(149);
    EXPECT_TRUE(fleet().isNanobotTimerActive);
    Wait(1);
    EXPECT_FALSE(fleet().isNanobotTimerActive);
    Wait(59);
    EXPECT_EQ(boostTimer().state, COOLDOWN);
    Wait(1);
    EXPECT_EQ(boostTimer().state, READY);
}

TEST_F(NanobotClock, TurnsARunThatWasQuitIntoACooldownThatGoesOnMeanwhile) {
    Begin();
    boostTimer().Trigger();
    Pass(4, 0.1);
    Close();
    clock.PassUtc(600_s);
    OpenWithoutScene();
    EXPECT_EQ(boostTimer().state, COOLDOWN);
    EXPECT_NEAR(boostTimer().timer, 300, 3);
    EXPECT_FALSE(fleet().isNanobotTimerActive);
}

TEST_F(NanobotClock, RestsButDoesNotWorkWhileTheMachineSleeps) {
    Begin();
    boostTimer().Trigger();
    clock.PassUtc(100_s);
    Wait(29);
    EXPECT_EQ(boostTimer().state, ACTIVE);
    Wait(1);
    clock.PassUtc(100_s);
    Wait(1);
    EXPECT_NEAR(boostTimer().timer, 799, 0.01);
}

TEST_F(NanobotClock, TakesARunAlongToASimulationThatHasAFleet) {
    Begin(2);
    Own("a_nanobot_beyond");
    Own("a_nanobot_duration_length_0", 3);
    boostTimer().Trigger();
    Wait(10);
    UIHideNano::isBeyondTutorialDue = true;
    GoTo(SimulationOrigin::Beyond);
    EXPECT_EQ(boostTimer().timer, 50);
    EXPECT_EQ(boostTimer().boostTime, 60);
    Wait(1);
    EXPECT_FALSE(fleet().isNanobotTimerActive || UIHideNano::ShouldShow());

    UIHideNano::isBeyondTutorialDue = false;
    UIHideNano::onFUTEComplete.Raise();
    Wait(1);
    EXPECT_EQ(fleet().nanobotsTapping, 2);
    EXPECT_TRUE(UIHideNano::ShouldShow());
    EXPECT_EQ(BoostTimerManager::PremiumRechargeItem().cost().c, 2);

    fleet().ResetForNewRank();
    EXPECT_EQ(boostTimer().state, READY);
    EXPECT_FALSE(fleet().isNanobotTimerActive);
}

TEST_F(NanobotClock, IsTheAssistantsWhereThereIsNoFleet) {
    Begin();
    boostTimer().Trigger();
    GoTo(SimulationOrigin::Beyond);
    int before = TapIncome::TapCount;
    Pass(6, 0.1);
    EXPECT_EQ(TapIncome::TapCount, before);
    Pass(3.5, 0.1);
    EXPECT_EQ(TapIncome::TapCount - before, 10) << "the auto tapper";
    EXPECT_FALSE(fleet().isNanobotTimerActive || UIHideNano::ShouldShow());

    for (int slot = 0; slot < 2; ++slot) {
        boostTimer().EndRun();
        EXPECT_TRUE(boostTimer().CanRecharge());
        boostTimer().RewardSucess(false);
        boostTimer().Trigger();
    }
    boostTimer().EndRun();
    EXPECT_FALSE(boostTimer().CanRecharge());
    EXPECT_EQ(boostTimer().UntilNextRecharge(), 900_s);
}

TEST_F(NanobotClock, GivesTheRunOfANewUniverseForNothingAndTwiceAsFast) {
    Begin();
    Own("a_nanobot_auto_start");
    Own("a_nanobot_auto_start_boost");
    RunAndRest();
    EXPECT_EQ(Stats::GetTapRatePerSecond(), 3);
    Wait(400);
    for (double cooldown : {500, 0}) {
        SCOPED_TRACE(cooldown);
        AssendReset::BigResetWithoutTransition();
        AssendReset::RebootUniverse();
        Wait(1);
        EXPECT_TRUE(fleet().isNanobotTimerActive);
        EXPECT_EQ(Stats::GetTapRatePerSecond(), 6);
        Wait(30);
        EXPECT_EQ(boostTimer().timer, cooldown);
        EXPECT_EQ(boostTimer().state, cooldown > 0 ? COOLDOWN : READY);
        Wait(500);
    }

    AssendReset::BigResetWithoutTransition();
    AssendReset::RebootUniverse();
    Wait(1);
    GoTo(SimulationOrigin::Beyond);
    Wait(30);
    EXPECT_EQ(boostTimer().state, READY) << "the player has left the universe in the meantime";
}

TEST_F(NanobotClock, IsRechargedOnlyDuringTheCooldown) {
    using enum BoostTimerManager::Payment;
    Begin();
    RunAndRest();
    EXPECT_EQ(boostTimer().OnPressedPremium(), TooDear);
    Calculator::SetBank(Cry::MakeC(5));
    EXPECT_EQ(boostTimer().OnPressedPremium(), Paid);
    Wait(2);
    EXPECT_EQ(boostTimer().remainingCharges, 3);

    EXPECT_EQ(boostTimer().OnPressedPremium(), NotNeeded);
    boostTimer().RewardSucess(false);   // an ad that ends late
    EXPECT_EQ(Calculator::bank().c, 4);
    EXPECT_EQ(boostTimer().remainingCharges, 3);
    EXPECT_EQ(boostTimer().timer, 29);

    Wait(29);
    boostTimer().SetRemainingCharges(1);
    boostTimer().RewardSucess(false);
    Wait(1);
    EXPECT_EQ(boostTimer().remainingCharges, 4) << "the last charge comes back as soon as the fleet is ready";
}

TEST_F(NanobotClock, ReadsBrokenPreferencesAsHarmless) {
    struct Case {
        int state;
        float timer;
        BoostTimerStates expected;
    };
    Begin();
    RunAndRest();
    for (auto [state, timer, expected] :
         {Case{7, 500, READY}, {-1, 500, READY}, {1, NAN, COOLDOWN}, {1, -5, COOLDOWN}}) {
        Close();
        PlayerPrefsUtil::SetInt("nano_state", state);
        PlayerPrefsUtil::SetFloat("nanoTimer", timer);
        PlayerPrefsUtil::SetInt("nano_remaining_charges", -3);
        PlayerPrefsUtil::Save();
        OpenWithoutScene();
        EXPECT_EQ(boostTimer().state, expected) << state;
        EXPECT_EQ(boostTimer().timer, 0);
        EXPECT_EQ(boostTimer().remainingCharges, 0);
    }
}

TEST_F(NanobotClock, KeepsTheAbilityToBuyThroughEverySimulation) {
    Begin();
    Own("a_nano_buy");
    for (SimulationOrigin next :
         {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond, SimulationOrigin::MainSimulation}) {
        GoTo(next);
        EXPECT_TRUE(AutomationManager::CanNanobotsBuyNodes()) << int(next);
    }
}

TEST_F(NanobotClock, HasItsFiguresOnTheStatisticsPage) {
    namespace Strings = UpgradeStatsStrings;
    Begin(3);
    Own("a_nano_buy");
    Own("a_nanobot_buy_speed_0");
    auto values = [](Strings::upgradeSubType part) {
        return Strings::GetUpgradeStrings(Strings::upgradeType::nanobots, part).right;
    };
    EXPECT_THAT(values(Strings::upgradeSubType::nanobotOwned), testing::ContainsRegex("3 / 12.*\nUnlocked\nLocked\n"));
    EXPECT_THAT(values(Strings::upgradeSubType::nanobotBuying), testing::EndsWith("\n1.85s\n1.5s\n1\n"));
}

TEST_F(NanobotClock, StartsAMixedFleetAsItWasSet) {
    Begin(3);
    fleet().SetNanobotBuying(0, true);
    EXPECT_EQ(AutomationManager::GetAssignedBuyerCount(), 0) << "they can't buy yet";
    Own("a_nano_buy");
    fleet().SetNanobotBuying(0, true);
    fleet().SetNanobotBuying(2, true);
    boostTimer().Trigger();
    EXPECT_EQ(AutomationManager::GetNanobotAssignmentState(), NanobotAssignmentState::Mixed);
    EXPECT_EQ(std::pair(fleet().nanobotsBuying, fleet().nanobotsTapping), std::pair(2, 1));

    Own("store_riduvi_one_time_21", 2);   // nanobots without a slot
    boostTimer().Trigger();
    EXPECT_EQ(std::pair(fleet().nanobotsBuying, fleet().nanobotsTapping), std::pair(5, 0));
    boostTimer().Trigger();
    EXPECT_EQ(std::pair(fleet().nanobotsBuying, fleet().nanobotsTapping), std::pair(0, 5));
}

}   // namespace
