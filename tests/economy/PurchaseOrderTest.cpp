/*
 * Checks how many items a purchase order stands for, given what is owned, what the bank holds and
 * which simulation is played. The big table takes a price of 1 that never rises, so that the bank
 * is also the number that can be paid; a second test uses a doubling price. CountToBuy gives the
 * number for the button, and LeastToBuy must lead to the same answer on whether it can be paid.
 */
#include "economy/PurchaseOrder.h"

#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;

// Buttons, cards and badges show the numbers that are tested here. Each thing costs 1 entropy.
TEST(PurchaseOrders, TellHowManyAPressBuys) {
    using enum CategoryType;
    using enum PurchaseOrder;
    using enum SimulationOrigin;
    ItemDefinition generator{.category = UPGRADE}, bar{.category = UPGRADE, .nodeType = NodeType::PROGRESS_BAR},
        trait{.category = RESEARCH}, module{.category = ASCENSION, .dVar3 = 12};
    bar.levels = {10, 25, 50};
    // The last two members have defaults, so that only cases from other simulations or with ranks
    // need to name them.
    struct Case {
        const char* what;
        ItemDefinition item;
        PurchaseOrder order;
        double owned, bank;
        int count;
        SimulationOrigin simulation = SimulationOrigin::MainSimulation;
        int ranks = 0;
    };
    for (const Case& each : {
             // Most rounds down what the bank pays for, 4.5 to 4, but does not go below 1, so that
             // a button still has a price to show. Next fills up to a multiple of ten and adds
             // further tens while they can be paid: from 43 with 19 it is 7 + 10 = 17, as 27 would
             // be too many.
             Case{"ten generators", generator, Ten, 7, 4.5, 10},
             {"as many as can be paid", generator, Most, 7, 4.5, 4},
             {"as many as can be paid, which is none", generator, Most, 7, 0.5, 1},
             {"up to the next ten", generator, Next, 7, 4.5, 3},
             {"up to the next ten, which is too dear", generator, Next, 37, 2, 3},
             {"and further tens", generator, Next, 43, 19, 17},
             {"from a round number", generator, Next, 40, 0, 10},
             {"the first, alone", generator, Next, 0, 0, 1},
             {"ten dinosaurs, from the first on", bar, Next, 0, 3, 10, Dinosaurs},
             {"dinosaurs up to the next ten", bar, Next, 43, 9, 7, Dinosaurs},
             {"a body up to its next rank", bar, Next, 12, 0, 13, Beyond, 1},
             {"a body whose rank waits to be taken", bar, Next, 25, 0, 0, Beyond, 1},
             {"a body past its last rank", bar, Next, 50, 0, 200, Beyond, 3},
             {"what is had once", trait, Hundred, 0, 500, 1},
             {"what is had once, by its round number", trait, Next, 0, 500, 1},
             {"the rest of a series", module, Hundred, 10, 500, 2},
         }) {
        SCOPED_TRACE(each.what);
        FreshItems items(each.simulation);
        ItemDefinition definition = each.item;
        definition.startOwned = each.owned;
        definition.baseCost = Cry::MakeA(1);
        definition.multiplier = 1;
        ItemInfo& item = Goods(std::move(definition));
        item.currentLevelReached = each.ranks;
        Calculator::SetBank(Cry::MakeA(each.bank));
        EXPECT_EQ(CountToBuy(item, each.order), each.count);
        // The two counts may differ, but both must be payable or neither, or else a badge would
        // promise a purchase that the button refuses.
        EXPECT_EQ(Calculator::CanPlayerAffordPrice(Calculator::PriceOf(item, LeastToBuy(item, each.order))),
                  Calculator::CanPlayerAffordPrice(Calculator::PriceOf(item, each.count)))
            << "a badge counts what the button grants";
    }
}

TEST(PurchaseOrders, FindTheMostThatMetabitsPayFor) {
    FreshItems items;
    ItemInfo& upgrade =
        Goods({.category = CategoryType::ASCENSION, .baseCost = Cry::MakeD(1), .multiplier = 2, .dVar3 = 12});
    // Prices are 1, 2, 4 and so on, so three cost 7 and four cost 15. 0.5 pays for none and still
    // gives 1, and 1e9 would pay for more than the 12 that dVar3 allows.
    for (auto [bank, count] : {std::pair(7.5, 3), {0.5, 1}, {1e9, 12}}) {
        Calculator::SetBank(Cry::MakeD(bank));
        EXPECT_EQ(CountToBuy(upgrade, PurchaseOrder::Most), count) << bank;
    }
}
