/*
 * Checks how experience turns into player levels: what a level costs, how several are taken at
 * once, how the bar fills, and what levels open and survive. Experience comes from the
 * Calculator's totals, while the level and the experience already spent on it are kept in stat
 * items. The tests therefore set the totals through Earn, call LevelUp and read the items back.
 */
#include "level/rules/PlayerLevel.h"

#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "items/ItemRegistration.h"
#include "items/ItemUnlocks.h"
#include "prestige/rules/RealityReboot.h"
#include "support/FreshItems.h"

using namespace game;

namespace {

class Levels : public testing::Test {
protected:
    Levels() {
        ItemInfo::Clean();
        RegisterItems(SimulationOrigin::MainSimulation);
        "stat_ascend"_item->SetOwned(1);
        Earn(0);
    }
    // The totals are static and would otherwise carry over into the next test.
    ~Levels() override { Earn(0); }

    // Earns so much experience, all of it from entropy.
    static void Earn(BigNumber experience) {
        Calculator::statTotalIdeas = 0;
        // Experience is one more than the total, so the one is taken off here: Earn(1e7) stores
        // 9999999 and lands exactly on the first goal.
        Calculator::statTotal = experience > 0 ? experience - 1 : 0;
    }
    static BigNumber Spent() { return "stat_total_exp_spent_on_player_level_fills"_item->BigOwned(); }

    FreshItems items;
};

}   // namespace

TEST_F(Levels, TakeMoreAndMoreExperience) {
    struct Case {
        int level;
        double power;   // a power of ten
    };
    // Gives the power of ten for level 6 and up to 45. Past 45 the goal is also multiplied by
    // (level - 44)^10, so by 2^10 at 46 and 26^10 at 70, and at 71 by a further 2^40. Levels below
    // 1 cost the same as level 1.
    auto formula = [](int level) { return 10 + (1.79 * level + 2.08) * std::log10(level); };
    for (auto [level, power] : {Case{-3, 7},
                                {0, 7},
                                {1, 7},
                                {2, std::log10(5e10)},
                                {5, 17},
                                {6, std::log10(9.46e19)},
                                {45, formula(45)},
                                {46, formula(46) + 10 * std::log10(2)},
                                {70, formula(70) + 10 * std::log10(26)},
                                {71, formula(71) + 10 * std::log10(27) + 40 * std::log10(2)}}) {
        EXPECT_NEAR(Log10(PlayerLevel::GetExpGoalForLevel(level)), power, 1e-3) << level;
    }
    // These goals have over 15000 digits. As doubles both would be infinite and neither greater.
    EXPECT_GT(PlayerLevel::GetExpGoalForLevel(2500), PlayerLevel::GetExpGoalForLevel(2499));
}

TEST_F(Levels, AreTakenAllAtOnce) {
    Earn(1e7);
    EXPECT_FALSE(PlayerLevel::playerCanLevelUp()) << "as much as the goal isn't more";
    PlayerLevel::LevelUp();
    EXPECT_EQ(PlayerLevel::currentLevel(), 1);
    Earn(1.1e13);
    EXPECT_TRUE(PlayerLevel::playerCanLevelUp());
    "stat_ascend"_item->SetOwned(0);
    EXPECT_FALSE(PlayerLevel::playerCanLevelUp()) << "the first run has no levels";
    "stat_ascend"_item->SetOwned(1);
    PlayerLevel::LevelUp();
    // Levels 1, 2 and 3 cost 1e7 + 5e10 + 1e13, a little over 1.005e13. That fits into 1.1e13, and
    // the rest isn't enough for another.
    EXPECT_EQ(PlayerLevel::currentLevel(), 4);
    EXPECT_EQ(Spent(), BigNumber(1e7) + 5e10 + 1e13);
    EXPECT_FALSE(PlayerLevel::playerCanLevelUp());
}

TEST_F(Levels, FillByPowersOfTen) {
    struct Case {
        double level, experience, progress;
    };
    // The bar runs between two goals on a logarithmic scale. At level 3 it starts at 5e10 and ends
    // at 1e13, so the middle is the root of their product, 5e23. Outside that span it stays at 0
    // or 1.
    for (auto [level, experience, progress] : {Case{1, 1, 0},
                                               {1, std::sqrt(1e13), 0.5},
                                               {1, 1e9, 1},
                                               {3, 5e10, 0},
                                               {3, std::sqrt(5e23), 0.5},
                                               {3, 2e13, 1}}) {
        "stat_total_player_level"_item->SetOwned(level);
        Earn(experience);
        EXPECT_NEAR(PlayerLevel::GetNormalizedProgress(), progress, 1e-5) << level << ", " << experience;
    }
}

TEST_F(Levels, EndWithWhateverIsStored) {
    for (BigNumber experience : {BigNumber::Infinity(), BigNumber::NaN(), BigNumber(1, BigNumber::MAX_EXPONENT)}) {
        for (double level : {1.0, -5.0, 1e300}) {
            "stat_total_player_level"_item->SetOwned(level);
            // Written directly, because Earn would subtract one and turn whatever isn't above 0
            // into 0. LevelUp has to come to an end even when the experience is infinite or not a
            // number.
            Calculator::statTotal = experience;
            PlayerLevel::LevelUp();
            float progress = PlayerLevel::GetNormalizedProgress();
            // A progress that isn't a number fails both comparisons, so it is caught here too.
            EXPECT_TRUE(progress >= 0 && progress <= 1) << progress;
        }
    }
}

TEST_F(Levels, OpenWhatWaitsForThem) {
    ItemInfo& glitch = *"glitch_glires"_item;
    // At a need of 1 the starting level would do, and the refusal below would prove nothing.
    ASSERT_GT(glitch.GetRequiredSimScore(), 1);
    EXPECT_FALSE(TrySimScoreUnlock(glitch));
    // The goal of the level itself is more than all the levels before it cost together. To reach
    // level 3, for instance, 1e13 easily covers 1e7 and 5e10.
    Earn(PlayerLevel::GetExpGoalForLevel(glitch.GetRequiredSimScore()));
    PlayerLevel::LevelUp();
    EXPECT_TRUE(TrySimScoreUnlock(glitch));
    EXPECT_TRUE(glitch.OwnsAnyAmountOf());
}

TEST_F(Levels, StayThroughReboots) {
    Earn(1.1e13);
    PlayerLevel::LevelUp();
    AssendReset::BigResetWithoutTransition();
    // The flag is static, so it is lowered here and can't reach the tests that follow.
    Calculator::isAscending = false;
    EXPECT_EQ(PlayerLevel::currentLevel(), 4);
    EXPECT_GT(Spent(), 1e13);
}
