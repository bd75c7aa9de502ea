#include "gallery/rules/SpareEconomy.h"

#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;

TEST(SpareEconomy, ClearsIdeasAloneAndCountsScienceOnTop) {
    FreshItems items;
    ItemInfo& science = Statistic("stat_science");
    Calculator::SetBank({5, 7, 0, 0, 3, 0, 0, 0});
    SpareEconomy::ClearIdeas();
    EXPECT_EQ(Calculator::bank(), Cry(5, 0, 0, 0, 3, 0, 0, 0));
    SpareEconomy::ForceUpdateScience(Cry::MakeE(4));
    EXPECT_EQ(science.owned(), 7);
}

TEST(SpareEconomy, TurnsBracketsRound) { EXPECT_EQ(SpareEconomy::RepairFormatting("}0{ of #1@"), "{0} of }1{"); }
