/*
 * Checks which purchase a TreeAdvisor picks, and how many of it, for a given income and bank. Each
 * test registers a few made-up items with simple prices, so the wait is just the price divided by
 * the income. Next asks the advisor at 10 a second, and changing what is owned, the bank or the
 * settings between calls shows which of them turns the choice. The last tests check the income
 * forecast and the scaling of large numbers by themselves.
 */
#include "tuning/rules/autosim/TreeAdvisor.h"

#include <gtest/gtest.h>

#include "economy/ScaleDown.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;
using enum CategoryType;

namespace {

class ChoosingPurchases : public testing::Test {
protected:
    FreshItems items;
    TreeAdvisor advisor;

    static ItemInfo& Tile(ItemDefinition item) {
        item.origin = SimulationOrigin::MainSimulation;
        return Goods(std::move(item));
    }
    // The multiplier of 1.001 keeps the price nearly flat, so the expected numbers hold however
    // many are owned.
    static ItemInfo& Generator(std::string id, double price, double income, double owned = 0) {
        return Tile({.type = std::move(id),
                     .startOwned = owned,
                     .baseCost = Cry::MakeA(price),
                     .baseIncomeRate = Cry::MakeA(income),
                     .multiplier = 1.001f});
    }
    static ItemInfo& Boost(std::string id, float production, double owned) {
        return ItemInfo::RegisterMe(
            {.type = std::move(id), .category = ASCENSION, .effects = {{"", production}}, .startOwned = owned});
    }
    PotentialPurchase Next() { return advisor.OptimalNext(Cry::MakeA(10)); }
};

}   // namespace

TEST_F(ChoosingPurchases, TakesWhatPaysBestForTheWait) {
    ItemInfo& good = Generator("good", 100, 5);
    Generator("slow", 1000, 6);
    ItemInfo& poor = Generator("poor", 90, 1);
    Calculator::SetBank(Cry::MakeA(20));
    // Poor needs 9 seconds and good needs 10. While both are new, the cheaper one wins although it
    // earns far less.
    EXPECT_EQ(Next().target, &poor) << "a later item that is cheaper takes the place of a new one";
    good.SetOwned(1), poor.SetOwned(1);
    // Once both are owned the yield decides: good brings 5 for 100, poor only 1 for 90.
    EXPECT_EQ(Next().target, &good);
    // The 20 in the bank don't shorten the wait: 100 at 10 a second is counted as 10 seconds.
    EXPECT_EQ(Next().time, 10) << "the wait is for the whole price";
    EXPECT_FALSE(advisor.AffordableNow(Cry::MakeA(10)));
    advisor.settings.mode = PurchaseMode::Cheapest;
    EXPECT_EQ(Next().target, &poor);
    advisor.settings.mode = PurchaseMode::Optimal;

    // At 10 a second 30000 takes 3000 seconds, inside the hour. The 40000 below takes 4000, and
    // the advisor falls back on good.
    ItemInfo& brain = Tile({.type = "item_brain", .category = RESEARCH, .baseCost = Cry::MakeA(30000)});
    EXPECT_EQ(Next().target, &brain) << "it opens a part of the tree";
    brain.baseCost = Cry::MakeA(40000);
    EXPECT_EQ(Next().target, &good) << "that is more than an hour away";
    // This would take 1e8 seconds, so the limit of an hour doesn't hold for the sun.
    ItemInfo& sun = Tile({.type = "item_sun", .category = RESEARCH, .baseCost = Cry::MakeA(1e9)});
    EXPECT_EQ(Next().target, &sun) << "the run starts with it";
}

TEST_F(ChoosingPurchases, PassesOverAPriceThatNothingEarns) {
    ItemInfo& fire = Tile({.type = "fire", .category = RESEARCH_TECH, .baseCost = Cry::MakeB(5)});
    // The income has no part in the currency of this price, so waiting would never pay it. Only a
    // bank that already covers it makes it a choice.
    EXPECT_FALSE(Next());
    Calculator::SetBank(Cry::MakeB(5));
    EXPECT_EQ(Next().target, &fire);
}

TEST_F(ChoosingPurchases, BuysOldGeneratorsInNumbersThatAreRoundAndFelt) {
    struct Case {
        double simTime, owned, income;
        int count;
    };
    ItemInfo& cell = Generator("cell", 1, 1);
    // Each count above one leads to a round total: 80 to 100, 100 to 150, 1000 to 1100 and 20 to
    // 30.
    for (Case is : {Case{0, 60, 10, 1}, {0, 80, 10, 20}, {0, 100, 10, 50}, {0, 1000, 10, 100}, {3601, 20, 240, 10}}) {
        advisor.simTime = is.simTime;
        cell.SetOwned(is.owned);
        EXPECT_EQ(advisor.OptimalNext(Cry::MakeA(is.income)).count, is.count) << is.owned;
    }
}

TEST_F(ChoosingPurchases, ACasualTakesWhatIsNewFirst) {
    ItemInfo& old = Generator("old", 10, 5, 15);
    // The trait costs 3000 seconds of income and the 4e4 below costs 4000, one on either side of
    // the hour a casual player will wait.
    ItemInfo& trait = Tile({.type = "trait", .category = RESEARCH, .required = {{"old"}}, .baseCost = Cry::MakeA(3e4)});
    EXPECT_EQ(Next().target, &old);
    advisor.settings.persona = PersonaDefaults::Casual;
    EXPECT_EQ(Next().target, &trait);
    trait.baseCost = Cry::MakeA(4e4);
    EXPECT_EQ(Next().target, &old) << "not if it takes more than an hour";
}

TEST_F(ChoosingPurchases, WhatBringsTheOtherCurrencyIsBoughtMeanwhile) {
    ItemInfo& cell = Generator("cell", 1000, 1);
    ItemInfo& fire = Tile({.type = "fire", .baseCost = Cry::MakeB(10), .baseIncomeRate = Cry::MakeB(1)});
    Cry income(10, 1, 0, 0, 0, 0, 0, 0);
    // Cell takes 100 seconds to earn. Fire costs 10 of the other currency at 1 a second, so it
    // fits into that wait and takes nothing from the cell.
    PotentialPurchase main = advisor.OptimalNext(income, Cry::FieldSelector::B);
    EXPECT_EQ(main.target, &cell);
    EXPECT_EQ(advisor.BuySecondary(main, income).target, &fire);
}

TEST_F(ChoosingPurchases, ToppingUpKeepsToItsShareOfTheBank) {
    ItemInfo &cell = Generator("cell", 1, 1, 6), &rare = Generator("rare", 1, 1, 5);
    Calculator::SetBank(Cry::MakeA(1000));
    TreeAdvisor::MaxOutGens(0.01, false);
    // One percent of 1000 allows 10. Nine cells fit, but a tenth would go just over, because each
    // costs slightly more than the last.
    EXPECT_EQ(cell.owned(), 15);
    // Five owned is too few to be topped up, while the six cells above were enough.
    EXPECT_EQ(rare.owned(), 5);
    EXPECT_GE(Calculator::bank().a, 990);
}

TEST_F(ChoosingPurchases, CountsWhatTheEngineMakesOfAPurchase) {
    ItemInfo& capacitor = Boost("a_boost_3", 0.5, 2);
    // Three more on top of 12 reach a step at 15 and give 4. Two more stop at 14 and give nothing.
    EXPECT_EQ(IncomeForecast::CalculateScaledBoostFromLevel(capacitor, 3, 12), 4);
    EXPECT_EQ(IncomeForecast::CalculateScaledBoostFromLevel(capacitor, 2, 12), 0);

    IncomeForecast forecast{.tapsPerSecond = 5, .currentIncomePerSecond = {100, 7, 0, 0, 0, 0, 0, 0}};
    ItemInfo& fish =
        Tile({.type = "fish", .tags = {MetaTag::OCEAN_GARDEN}, .startOwned = 12, .baseIncomeRate = Cry::MakeA(1)});
    // The fish has the same 12 and 3, so its factor of 4 turns 100 into 400 and leaves the 7 as it
    // is.
    EXPECT_EQ(forecast.GetValueFromAscension(fish, 3), Cry(400, 7, 0, 0, 0, 0, 0, 0));

    auto trait = [](std::string effect, float production) -> ItemInfo& {
        return Tile({.type = "trait", .category = RESEARCH, .effects = {{std::move(effect), production}}});
    };
    // Five taps a second at 2 each make 10. The next effect pays half a second of income per tap,
    // so five taps are worth 2.5 seconds.
    EXPECT_EQ(forecast.CalculateProdIncrease(trait("effect_idea_tap", 2), 1), Cry::MakeB(10));
    EXPECT_EQ(forecast.CalculateProdIncrease(trait("effect_zez_tap_precent", 0.5), 1),
              Calculator::CalculateAddedIncome(2.5));
    Boost("a_flemmings_law", 1, 1);
    EXPECT_EQ(forecast.GetValueFromAscension(trait("", 0), 1), Cry(100, 7, 0, 0, 0, 0, 0, 0));
}

TEST(ScaleDown, StaysCloseToItsScale) {
    // Up to 501 a number comes back unchanged. Above that the result sinks towards 500, so 600
    // gives less than 502.
    for (auto [input, scaled] : {std::pair{400., 400.}, {501, 501}, {502, 501.388}, {600, 500.0357}})
        EXPECT_NEAR(ScaleDownFunction(input).ToDouble(), scaled, 1e-3) << input;
    EXPECT_EQ(CheckOOM(5000, 3), 5000);
    // A number of the order 10^3 passes as it is, while one of the order 10^4 is replaced by 1000
    // rather than divided.
    EXPECT_EQ(CheckOOM(12345, 3), 1000);
}
