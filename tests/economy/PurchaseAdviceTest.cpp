#include "economy/PurchaseAdvice.h"

#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "economy/Goods.h"
#include "items/FreshItems.h"

using namespace game;
using enum CategoryType;
using enum SimulationOrigin;

namespace {

class PurchaseAdvice : public testing::Test {
protected:
    FreshItems items;
    TreeAdvisor advisor;

    ItemInfo& Tile(ItemDefinition item) {
        item.origin = MainSimulation;
        return Goods(std::move(item));
    }
};

}   // namespace

TEST(LessThanProportional, ComparesHowLongPricesTake) {
    struct Case {
        const char* what;
        Cry baseVal, val;
        bool isLess;
    };
    for (auto [what, baseVal, val, isLess] : {
             Case{"10 s of entropy beat one idea", Cry::MakeB(1), Cry::MakeA(100), true},
             Case{"the same price", Cry::MakeA(100), Cry::MakeA(100), false},
             Case{"the slowest currency counts", Cry::MakeA(100), {1, 1, 0, 0, 0, 0, 0, 0}, false},
         }) {
        SCOPED_TRACE(what);
        EXPECT_EQ(LessThanProportional(baseVal, val, Cry::MakeA(10)), isLess);
    }
}

TEST_F(PurchaseAdvice, TheNextGoalFollowsWhatWasBought) {
    ItemInfo& dna = Tile({.type = "item_dna", .baseCost = Cry::MakeA(100)});
    ItemInfo& cell = Tile({.type = "item_cell", .category = RESEARCH, .required = {{"item_dna"}}, .baseCost = Cry::MakeA(5000)});
    Tile({.type = "item_sea", .category = RESEARCH, .baseCost = Cry::MakeA(300)});
    EXPECT_EQ(GetSuggestedPurchase(nullptr), &dna);
    dna.SetOwned(1);
    EXPECT_EQ(GetSuggestedPurchase(&dna), &cell);
}

TEST_F(PurchaseAdvice, TakesWhatPaysBestForTheWait) {
    ItemInfo& good = Tile({.type = "good", .baseCost = Cry::MakeA(100), .baseIncomeRate = Cry::MakeA(5)});
    Tile({.type = "slow", .baseCost = Cry::MakeA(1000), .baseIncomeRate = Cry::MakeA(6)});
    Tile({.type = "poor", .baseCost = Cry::MakeA(110), .baseIncomeRate = Cry::MakeA(1)});
    Tile({.type = "never", .baseCost = Cry::MakeB(1), .baseIncomeRate = Cry::MakeA(500)});
    Calculator::SetBank(Cry::MakeA(20));
    PotentialPurchase next = advisor.OptimalNext(Cry::MakeA(10));
    EXPECT_EQ(next.target, &good);
    EXPECT_EQ(next.time, 8);
    EXPECT_FALSE(advisor.AffordableNow(Cry::MakeA(10)));

    ItemInfo& brain = Tile({.type = "item_brain", .category = RESEARCH, .baseCost = Cry::MakeA(30000)});
    EXPECT_EQ(advisor.OptimalNext(Cry::MakeA(10)).target, &brain) << "it opens a part of the tree";
    brain.baseCost = Cry::MakeA(40000);
    EXPECT_EQ(advisor.OptimalNext(Cry::MakeA(10)).target, &good) << "that is more than an hour away";
}

TEST_F(PurchaseAdvice, BuysOldGeneratorsUpToRoundNumbers) {
    ItemInfo& cell = Tile({.type = "cell", .baseCost = Cry::MakeA(1), .baseIncomeRate = Cry::MakeA(1), .multiplier = 1.01f});
    for (auto [owned, count] : {std::pair{60, 1}, {80, 20}, {100, 50}, {1000, 100}}) {
        cell.SetOwned(owned);
        EXPECT_EQ(advisor.OptimalNext(Cry::MakeA(10)).count, count) << owned;
    }
}

TEST_F(PurchaseAdvice, WhatBringsTheOtherCurrencyIsBoughtMeanwhile) {
    ItemInfo& cell = Tile({.type = "cell", .baseCost = Cry::MakeA(1000), .baseIncomeRate = Cry::MakeA(1)});
    ItemInfo& fire = Tile({.type = "fire", .baseCost = Cry::MakeB(10), .baseIncomeRate = Cry::MakeB(1)});
    Cry income(10, 1, 0, 0, 0, 0, 0, 0);
    PotentialPurchase main = advisor.OptimalNext(income, Cry::FieldSelector::B);
    EXPECT_EQ(main.target, &cell);
    EXPECT_EQ(advisor.BuySecondary(main, income).target, &fire);
}
