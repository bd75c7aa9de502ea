#include "economy/PurchaseAdvice.h"

#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "economy/RealityEngineAdvice.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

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
    ItemInfo& cell =
        Tile({.type = "item_cell", .category = RESEARCH, .required = {{"item_dna"}}, .baseCost = Cry::MakeA(5000)});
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
    ItemInfo& cell =
        Tile({.type = "cell", .baseCost = Cry::MakeA(1), .baseIncomeRate = Cry::MakeA(1), .multiplier = 1.01f});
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

namespace {

class RealityEngineAdvice : public testing::Test {
protected:
    FreshItems items;
    RealityEngineAdvisor advisor;

    ItemInfo& Upgrade(std::string id, double price, std::vector<Effect> effects = {{"", 1}}, double owned = 0) {
        return ItemInfo::RegisterMe({.type = std::move(id),
                                     .category = ASCENSION,
                                     .nodeType = NodeType::BASE,
                                     .effects = std::move(effects),
                                     .startOwned = owned,
                                     .baseCost = Cry::MakeD(price),
                                     .costMode = CostMode::Flat_Add,
                                     .dVar3 = 9});
    }
    const ItemInfo* Next(bool anyCost = false) { return advisor.GetPotentialPurchase({.anyCost = anyCost}).target; }
};

}   // namespace

TEST_F(RealityEngineAdvice, ChoosesWhatIsCheapestOrPreferred) {
    Calculator::RestoreBank(Cry::MakeD(50));
    ItemInfo& dear = Upgrade("dear", 40, {{"", 5}});
    ItemInfo& cheap = Upgrade("cheap", 10);
    ItemInfo& far = Upgrade("far", 5000, {{"", 9}});
    EXPECT_EQ(Next(), &cheap);
    advisor.priority = [](const PriorityContext& upgrade) { return int(upgrade.production); };
    EXPECT_EQ(Next(), &dear);
    EXPECT_EQ(Next(true), &far);
    advisor.mode = RealityEngineAdvisor::Mode::Cheapest;
    EXPECT_EQ(Next(), &cheap);

    advisor.mode = RealityEngineAdvisor::Mode::Preferred;
    advisor.stackPriorityLimit = 3;
    dear.SetOwned(4);
    EXPECT_EQ(Next(), &cheap) << "there are many of the other one";
    ItemInfo& engine = Upgrade("a_ascension", 45);
    EXPECT_EQ(Next(), &engine);
}

TEST_F(RealityEngineAdvice, RanksTheGardensOfACurrency) {
    Goods({.type = "soup",
           .origin = MainSimulation,
           .tags = {MetaTag::PRIMORDIAL_SOUP},
           .startOwned = 10,
           .baseIncomeRate = Cry::MakeA(1)});
    Goods({.type = "whale",
           .origin = MainSimulation,
           .tags = {MetaTag::OCEAN_GARDEN},
           .startOwned = 30,
           .baseIncomeRate = Cry::MakeA(1)});
    Calculator::CalculateAddedIncome(1);
    auto rank = [&](EffectMetaType type) {
        return advisor.ContextOf(Upgrade("capacitor", 1, {{"", 1, type}})).gardenRank;
    };
    EXPECT_EQ(rank(EffectMetaType::MULT_BY_PRIMORDIAL_GENS), 2);
    EXPECT_EQ(rank(EffectMetaType::MULT_BY_OCEAN_GENS), 1);
    EXPECT_EQ(rank(EffectMetaType::MULT_BY_LAND_GENS), 0);
    EXPECT_EQ(rank(EffectMetaType::ENTROPY_MULT), 0);
}
