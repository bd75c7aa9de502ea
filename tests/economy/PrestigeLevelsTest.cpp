/*
 * Pins down two sets of formulas with tables of worked results: the totals at which prestige
 * levels begin, and the percentages that badges add to incomes. Level and boost calculations get
 * their input as arguments, while the tests of remaining amounts and badge bonuses first set
 * static totals, statistics or the simulation that Calculator reads.
 */
#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "events/rules/BadgeBoosts.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;
using enum SimulationOrigin;

TEST(Prestige, LevelsBeginExactlyWhereTheySay) {
    struct Case {
        double total, level;
    };
    // The limits in the table are cubes times 1e12: level 0 begins at 1, level 1 at 8, level 2 at
    // 27 and level 9 at 1000. Below the first limit the level is -1.
    for (auto [total, level] :
         {Case{0, -1}, {5e11, -1}, {1e12, 0}, {1.5e12, 0}, {7.999e12, 0}, {8e12, 1}, {1e13, 1}, {27e12, 2}, {1e15, 9}})
        EXPECT_EQ(Calculator::rank(total, true), level) << total;
    // Going from a level to its cost and back must not lose a level to rounding, which a root just
    // below a whole number would do.
    for (int level = 0; level < 3000; ++level)
        EXPECT_EQ(Calculator::rank(Calculator::costNextPrestige(level), true), level);

    // 1.5e12 lies in level 0, which reaches from 1e12 to 8e12: 6.5e12 are left of a block of 7e12.
    Calculator::statTotal = 1.5e12;
    EXPECT_EQ(Calculator::HowMuchTillNext(), 6.5e12);
    EXPECT_EQ(Calculator::SizeOfCurrentMetaBlock(), 7e12);
    Calculator::statTotalIdeas = 2e12;
    EXPECT_EQ(Calculator::HowMuchTillNextIdeaBit(), 6e12);
    EXPECT_DOUBLE_EQ(Calculator::CalPrestigeBonus(27).ToDouble(), 1.7);
    EXPECT_EQ(Calculator::CalPrestigeBonus(0.5), 1);
}

TEST(Badges, BringLessTheMoreThereAre) {
    struct Case {
        std::array<int, 3> levels, parts;
        int undiminished, total;
    };
    for (auto [levels, parts, undiminished, total] : {
             // Undiminished, n levels bring n - 1 steps of 5, 10 or 15, but at least one step if
             // there are any: 30, 20 and 10 levels give 145 + 190 + 135 = 470. Up to 200 nothing
             // is taken off. The parts must add up to the total, as 97 + 127 + 89 = 313 do;
             // rounding every share by itself would make 314.
             Case{{1, 1, 1}, {5, 10, 15}, 30, 30},
             Case{{2, 2, 2}, {5, 10, 15}, 30, 30},
             Case{{41, 0, 0}, {200, 0, 0}, 200, 200},
             Case{{42, 0, 0}, {204, 0, 0}, 205, 204},
             Case{{11, 11, 11}, {43, 87, 130}, 300, 260},
             Case{{0, 0, 20}, {0, 0, 253}, 285, 253},
             Case{{30, 20, 10}, {97, 127, 89}, 470, 313},
             Case{{0, 0, 0}, {0, 0, 0}, 0, 0},
         }) {
        BadgeBoostInfo boost = BadgeBoostCalculator::CalculateBoosts(levels[0], levels[1], levels[2]);
        EXPECT_EQ(boost.totalBoost, total);
        EXPECT_EQ(boost.undiminishedBoost, undiminished);
        EXPECT_EQ((std::array{boost.bronzeBoost, boost.silverBoost, boost.goldBoost}), parts);
    }
}

TEST(Badges, MultiplyIncomesInTheMainSimulationAndInEvents) {
    FreshItems items;
    for (double level : {0, 1, 2, 4})
        ItemInfo::RegisterMe(
            {.type = fmt::format("badge_{}", level), .tags = {MetaTag::ACHIEVEMENT_BADGE}, .startOwned = level});
    // The levels add up to 7, but the count is 4, and the bonus is a hundredth for each one
    // counted.
    EXPECT_EQ(Calculator::TotalBadgeCount(), 4);
    EXPECT_FLOAT_EQ(Calculator::CalculateBadgeBonus(), 1.04);
    GameScene::SetSimulation(Beyond);
    EXPECT_EQ(Calculator::CalculateBadgeBonus(), 1);

    GameScene::SetSimulation(SimulationOrigin::Event);
    Statistic("stat_event_rerun_boost", 30);
    Statistic("stat_enhancement_level", 3);
    EXPECT_EQ(Calculator::CalculateBadgeBonus(), 1.3);
    EXPECT_EQ(Calculator::CalculateEnhancementMult(0), 16);
    EXPECT_EQ(Calculator::CalculateEnhancementEffect(0), 4);
    GameScene::SetSimulation(MainSimulation);
    EXPECT_EQ(Calculator::CalculateEnhancementMult(0), 1);
}
