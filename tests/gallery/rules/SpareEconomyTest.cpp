/*
 * Sets up a bank and a few items, calls one economy helper at a time and checks both what changed
 * and what had to stay. The bank and the boost are shared by the whole program, so each test sets
 * its own amounts first.
 */
#include "gallery/rules/SpareEconomy.h"

#include "core/Constants.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;

TEST(SpareEconomy, ClearsIdeasAloneAndCountsScienceOnTop) {
    FreshItems items;
    ItemInfo& science = Statistic("stat_science");
    Calculator::SetBank({5, 7, 0, 0, 3, 0, 0, 0});
    // Empties only the second amount: the 7 goes, the 5 and the 3 stay.
    SpareEconomy::ClearIdeas();
    EXPECT_EQ(Calculator::bank(), Cry(5, 0, 0, 0, 3, 0, 0, 0));
    // The 3 in the bank and the 4 given here make 7.
    SpareEconomy::ForceUpdateScience(Cry::MakeE(4));
    EXPECT_EQ(science.owned(), 7);
}

// Each brace is turned round, and # and @ become a closing and an opening brace.
TEST(SpareEconomy, TurnsBracketsRound) { EXPECT_EQ(SpareEconomy::RepairFormatting("}0{ of #1@"), "{0} of }1{"); }

TEST(SpareEconomy, LeavesWholeAmountsAndMovesBarsWithoutPaying) {
    FreshItems items(SimulationOrigin::Dinosaurs);
    Calculator::RestoreBank(Cry::MakeF(12.7));
    SpareEconomy::FloorBankValues();
    EXPECT_EQ(Calculator::bank(), Cry::MakeF(12));

    ItemInfo& bar = Goods({.type = "dino",
                           .origin = SimulationOrigin::Dinosaurs,
                           .nodeType = NodeType::PROGRESS_BAR,
                           .startOwned = 1,
                           .baseIncomeRate = Cry::MakeF(3),
                           .dVar3 = 10});
    bar.running = true;
    Constants::BOOST_PRODUCTION = 1;
    // With the boost at 1 these 6 seconds count as 12. The bank stays at 12, so moving the bar
    // pays nothing.
    SpareEconomy::AdvanceTimeOfProgBarNoPayout(6);
    Constants::BOOST_PRODUCTION = 0;
    EXPECT_NEAR(bar.progress, 0.2, 1e-9) << "a boost doubles the time";
    EXPECT_EQ(Calculator::bank(), Cry::MakeF(12));
}
