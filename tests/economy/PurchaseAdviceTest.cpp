/*
 * Checks the advice on what to buy next, for tiles of the tree and for upgrades of the reality
 * engine. Prices are compared by the time that the income needs to bring them in, and the tree's
 * advice follows what was bought last. The reality engine's advisor weighs price, bank, an
 * optional priority function and the number already owned, and its settings stay in place between
 * calls, so the steps of a test build on each other.
 */
#include "economy/PurchaseAdvice.h"

#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "economy/RealityEngineAdvice.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;
using CategoryType::RESEARCH, CategoryType::ASCENSION;
using enum SimulationOrigin;

namespace {

class PurchaseAdvice : public testing::Test {
protected:
    FreshItems items;

    // The origin is set here so that the definitions in the tests can leave it out.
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
             // isLess tells whether val takes less time than baseVal at 10 entropy a second. 100
             // entropy take 10 s, while an idea has no income to bring it and counts as slower.
             // Equal times are not less.
             Case{"10 s of entropy beat one idea", Cry::MakeB(1), Cry::MakeA(100), true},
             Case{"the same price", Cry::MakeA(100), Cry::MakeA(100), false},
             Case{"the slowest currency counts", Cry::MakeA(100), {1, 1, 0, 0, 0, 0, 0, 0}, false},
             Case{"sim circuits don't count", {100, 0, 0, 0, 0, 0, 0, 5}, Cry::MakeA(100), false},
         }) {
        SCOPED_TRACE(what);
        EXPECT_EQ(AutoHelper::LessThanProportional(baseVal, val, Cry::MakeA(10)), isLess);
    }
    // Unlike the comparison above, this one passes over a currency without a divisor: 100 / 10 =
    // 10 is the result, whatever the 7 ideas would take.
    EXPECT_EQ(AutoHelper::DivideAndGetMost({100, 7, 0, 0, 0, 0, 0, 0}, Cry::MakeA(10)), 10) << "ideas have no divisor";
}

TEST_F(PurchaseAdvice, TheNextGoalFollowsWhatWasBought) {
    ItemInfo& dna = Tile({.type = "item_dna", .baseCost = Cry::MakeA(100)});
    ItemInfo& cell =
        Tile({.type = "item_cell", .category = RESEARCH, .required = {{"item_dna"}}, .baseCost = Cry::MakeA(5000)});
    Tile({.type = "item_sea", .category = RESEARCH, .baseCost = Cry::MakeA(300)});
    // With nothing bought before, the cheapest tile is the goal. After item_dna it is item_cell at
    // 5000, which requires it, although item_sea costs just 300.
    EXPECT_EQ(GetSuggestedPurchase(nullptr), &dna);
    dna.SetOwned(1);
    EXPECT_EQ(GetSuggestedPurchase(&dna), &cell);
}

namespace {

class RealityEngineAdvice : public testing::Test {
protected:
    FreshItems items;
    RealityEngineAdvisor advisor;

    // The first effect's amount is what a priority function sees as production, so the tests use
    // it to make one upgrade more attractive than another.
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
    // A bank of 50 pays for dear or cheap but not for far, which can therefore be the answer only
    // if cost is ignored or the search starts there.
    Calculator::RestoreBank(Cry::MakeD(50));
    ItemInfo& dear = Upgrade("dear", 40, {{"", 5}});
    ItemInfo& cheap = Upgrade("cheap", 10);
    ItemInfo& far = Upgrade("far", 5000, {{"", 9}});
    EXPECT_EQ(Next(), &cheap);
    // By production dear wins with 5 against 1; far has 9 but is out of reach until any cost is
    // allowed.
    advisor.priority = [](const PriorityContext& upgrade) { return int(upgrade.production); };
    EXPECT_EQ(Next(), &dear);
    EXPECT_EQ(Next(true), &far);
    advisor.mode = RealityEngineAdvisor::Mode::Cheapest;
    EXPECT_EQ(Next(), &dear) << "the first that can be paid stays";

    advisor.mode = RealityEngineAdvisor::Mode::Preferred;
    advisor.stackPriorityLimit = 3;
    // Four owned are more than the limit of 3, so dear loses its preference and cheap comes next.
    dear.SetOwned(4);
    EXPECT_EQ(Next(), &cheap) << "there are many of the other one";
    EXPECT_EQ(advisor.GetPotentialPurchase({.start = "far"}).target, &far);
    // It costs 4500 and the bank has 50, yet it is suggested before anything that could be paid
    // now.
    ItemInfo& engine = Upgrade("a_ascension", 4500);
    EXPECT_EQ(Next(), &engine) << "the player is to save for it";
    Calculator::RestoreBank({});
    EXPECT_EQ(Next(), nullptr);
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
    // Called for its effect, not its result: the ranks rest on the incomes worked out here, 10 a
    // second for the soup and 30 for the whale. The ocean therefore ranks first and the soup
    // second. 0 means no rank, for a garden that earns nothing or an effect that belongs to none.
    Calculator::CalculateAddedIncome(1);
    auto rank = [&](EffectMetaType type) {
        return advisor.ContextOf(Upgrade("capacitor", 1, {{"", 1, type}})).gardenRank;
    };
    EXPECT_EQ(rank(EffectMetaType::MULT_BY_PRIMORDIAL_GENS), 2);
    EXPECT_EQ(rank(EffectMetaType::MULT_BY_OCEAN_GENS), 1);
    EXPECT_EQ(rank(EffectMetaType::MULT_BY_LAND_GENS), 0);
    EXPECT_EQ(rank(EffectMetaType::ENTROPY_MULT), 0);
}
