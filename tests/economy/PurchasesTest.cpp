/*
 * Follows purchases from request to result: whether they are allowed, what they take from the
 * bank, what the item and the statistics hold afterwards and which signals are sent. Most tests
 * register goods, set the bank to a known amount, buy, and compare both sides, since a refused
 * purchase must leave bank and item as they were. Purchases in the background go through the same
 * rules but differ in some effects. The later tests cover cards, which rise by copies and science,
 * and upgrades with factors of their own.
 */
#include <gtest/gtest.h>

#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "items/EventData.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;
using CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::ASCENSION, CategoryType::STORE;
using enum SimulationOrigin;

namespace {

class Purchases : public testing::Test {
protected:
    FreshItems items;
};

constexpr const char* LEVEL = "stat_total_player_level";

}   // namespace

TEST_F(Purchases, ArePaidInWholeAmounts) {
    struct Case {
        const char* what;
        CategoryType category;
        Cry price, paid;
    };
    // The bank gets exactly the amount that should be taken, so an empty bank afterwards proves
    // it: 12.7 entropy cost 12, while the small price of 7.5 keeps its fraction.
    for (auto [what, category, price, paid] : {
             Case{"entropy", UPGRADE, Cry::MakeA(12.7), Cry::MakeA(12)},
             Case{"a little entropy", UPGRADE, Cry::MakeA(7.5), Cry::MakeA(7.5)},
             Case{"metabits", ASCENSION, Cry::MakeD(2.5), Cry::MakeD(2)},
             Case{"two currencies", RESEARCH, {100, 3, 0, 0, 0, 0, 0, 0}, {100, 3, 0, 0, 0, 0, 0, 0}},
         }) {
        SCOPED_TRACE(what);
        ItemInfo& item = Goods({.category = category, .baseCost = price});
        Calculator::RestoreBank(paid);
        EXPECT_TRUE(Calculator::BuyItem(item));
        EXPECT_EQ(Calculator::bank(), Cry::zero);
        EXPECT_EQ(item.owned(), 1);
        // Of these categories, generators can be bought again and the others are had once. The
        // second purchase fails either way, for want of money or because the item is owned.
        EXPECT_EQ(Calculator::IsItemForSale(item), category == UPGRADE);
        EXPECT_FALSE(Calculator::BuyItem(item));
        EXPECT_EQ(item.owned(), 1);
    }
}

TEST_F(Purchases, WhatCannotBePaidIsRefusedAndPointedAt) {
    int reported = -1;
    // Declared after reported, so it disconnects before the variable that its function writes to
    // is gone.
    engine::ScopedConnection listener = Calculator::OnCantAfford.Connect([&](int slot) { reported = slot; });
    ItemInfo& item = Goods({.category = STORE, .baseCost = {10, 0, 5, 0, 0, 0, 0, 0}});
    Calculator::SetBank(Cry::MakeA(1000));
    EXPECT_FALSE(Calculator::BuyItem(item));
    // Slots count from 1. The entropy would suffice and the third currency is what lacks, but the
    // signal names the first one in the price.
    EXPECT_EQ(reported, 1) << "the first currency of the price";
    EXPECT_EQ(Calculator::bank(), Cry::MakeA(1000));
    // Numbers below 1 are refused as well, not treated as free.
    for (int count : {0, -1, 2}) EXPECT_FALSE(Calculator::CanPlayerAffordItem(item, count)) << count;
    item.baseCost = {};
    EXPECT_TRUE(Calculator::BuyItem(item));
    EXPECT_FALSE(Calculator::BuyItem(item)) << "one is all there can be";
    EXPECT_EQ(reported, 0) << "for no price";
}

TEST_F(Purchases, WhatIsLockedIsRefusedAndCostsNothing) {
    LTEData event;
    event.missionsUnlockGenerators = true;
    struct Case {
        const char* what;
        SimulationOrigin simulation;
        double owned;
        std::vector<Req> required;
    };
    for (const auto& [what, simulation, owned, required] : {
             // An owned count of -1 marks a body that is not yet unlocked, and the refused
             // purchase must not turn it into 0.
             Case{"a body that missions bring", Beyond, -1, {}},
             Case{"a body of a later rank", Beyond, 0, {{"stat_beyond_rank", 1}}},
             Case{"a dinosaur of a later rank", Dinosaurs, 0, {{"stat_dino_rank", 1}}},
             Case{"a generator that missions bring", SimulationOrigin::Event, 0, {}},
             Case{"life without its ancestor", MainSimulation, 0, {{"ancestor"}}},
             Case{"life behind the rank of another world", MainSimulation, 0, {{"stat_dino_rank", 2}}},
         }) {
        SCOPED_TRACE(what);
        GameScene::SetSimulation(simulation);
        // Points at a local variable. The last case is not an event, so the pointer is null again
        // when the test ends; keep it so if cases are added.
        LTEData::playing = simulation == SimulationOrigin::Event ? &event : nullptr;
        Statistic("ancestor");
        // Both ranks stand at 1. In its own world a requirement of 1 is not met by that, so a body
        // or dinosaur needs a higher rank than the number it names.
        for (const char* rank : {"stat_beyond_rank", "stat_dino_rank"}) Statistic(rank, 1);
        ItemInfo& item = Goods({.required = required, .startOwned = owned, .baseCost = Cry::MakeA(58)});
        // The bank could pay for all of it, so a refusal can only come from the lock.
        Calculator::RestoreBank(Cry::MakeA(1e6));
        for (int count : {1, 5}) {
            for (bool inBackground : {false, true})
                EXPECT_FALSE(Calculator::BuyItem({.item = &item, .count = count, .inBackground = inBackground}));
        }
        EXPECT_EQ(Calculator::bank(), Cry::MakeA(1e6));
        EXPECT_EQ(item.owned(), owned);
    }
}

TEST_F(Purchases, ABrokenAmountPaysForNothing) {
    constexpr double NONE = std::numeric_limits<double>::quiet_NaN(), ENDLESS = std::numeric_limits<double>::infinity();
    for (double broken : {NONE, ENDLESS}) {
        SCOPED_TRACE(broken);
        // Two currencies are broken and the second is whole. A price is refused if it or the
        // balance it needs is not finite, as comparisons with NaN are false and infinity less a
        // price stays infinity.
        Calculator::RestoreBank({broken, 10, 0, broken, 0, 0, 0, 0});
        EXPECT_FALSE(Calculator::BuyPrice(Cry::MakeA(1)));
        EXPECT_FALSE(Calculator::BuyPrice(Cry::MakeD(1.0)));
        EXPECT_FALSE(Calculator::BuyPrice(Cry::MakeB(broken)));
        EXPECT_TRUE(Calculator::BuyPrice(Cry::MakeB(1))) << "the other currencies are as good as ever";
    }
}

TEST_F(Purchases, TheFirstThatALevelOpensIsFree) {
    struct Case {
        const char* what;
        CategoryType category;
        double level;
        int count;
        double bank, left;   // what the bank has, and what is left; less than 0 if the item can't be bought
    };
    // The first copy costs nothing once the level is 3. Three copies would cost 100, 200 and 400,
    // so 200 + 400 = 600 are to pay and 599 are too few. Things from a store have no free copy.
    for (auto [what, category, level, count, bank, left] : {
             Case{"too early", UPGRADE, 2, 1, 1000, -1},
             Case{"too early for many, too", UPGRADE, 2, 3, 1000, -1},
             Case{"one", UPGRADE, 3, 1, 0, 0},
             Case{"three are two to pay", UPGRADE, 3, 3, 600, 0},
             Case{"three for less than two cost", UPGRADE, 3, 3, 599, -1},
             Case{"in a store", STORE, 3, 1, 99, -1},
             Case{"in a store, paid", STORE, 3, 1, 100, 0},
         }) {
        for (bool inBackground : {false, true}) {
            SCOPED_TRACE(what);
            Statistic("stat_ascend", 1);
            Statistic(LEVEL, level);
            ItemInfo& item = Goods({.category = category,
                                    .required = {{LEVEL, 3, ConnectionType::SPECIAL}},
                                    .baseCost = Cry::MakeA(100),
                                    .multiplier = 2});
            Calculator::RestoreBank(Cry::MakeA(bank));
            // A left of -1 stands for a refusal, after which the bank must still have all it had.
            EXPECT_EQ(Calculator::BuyItem({.item = &item, .count = count, .inBackground = inBackground}), left >= 0);
            EXPECT_EQ(Calculator::bank().a, left >= 0 ? left : bank);
        }
    }
}

TEST_F(Purchases, BetweenTwoRunsLogitsPayForEntropy) {
    ItemInfo& logits = Statistic("stat_durire", 5);
    ItemInfo& item = Goods({.category = ASCENSION, .baseCost = Cry::MakeA(5)});
    Calculator::RestoreBank(Cry::MakeA(100));
    // While this is true, entropy prices are taken from stat_durire: the 5 logits pay for the
    // item, and the 100 in the bank are not touched. It is static and has to be set back, here
    // before the bank pays again.
    Calculator::isAscending = true;
    EXPECT_TRUE(Calculator::BuyItem(item));
    EXPECT_EQ(logits.owned(), 0);
    EXPECT_FALSE(Calculator::BuyPrice(Cry::MakeA(5))) << "the entropy of the last run is no help";
    Calculator::isAscending = false;
    EXPECT_TRUE(Calculator::BuyPrice(Cry::MakeA(5)));
    EXPECT_EQ(Calculator::bank().a, 95);
}

TEST_F(Purchases, RememberTheMostThatWasEverOwned) {
    // A statistic of 1 does not mean that the item was bought, so the purchase below still has to
    // count as the first ever.
    ItemInfo& most = Statistic("stat_emu", 1);   // a reboot has marked it as seen
    ItemInfo& kiwi = Goods({.type = "item_kiwi"});
    kiwi.dVar4 = 1;   // a save brings the count back from the statistic
    std::vector<bool> firsts;
    engine::ScopedConnection listener =
        Calculator::OnPurchase.Connect([&](const Purchase& purchase) { firsts.push_back(purchase.isFirstEver); });
    Calculator::BuyItem(kiwi, 3);
    // Going back to 0 and buying 2 must not lower the record of 3 nor make the purchase a first
    // one again. TimesBought adds them all up: 1 from dVar4, then 3 and 2.
    kiwi.SetOwned(0);
    Calculator::BuyItem(kiwi, 2);
    EXPECT_EQ(most.owned(), 3);
    EXPECT_EQ(kiwi.TimesBought(), 6);
    // There are two entries for five copies, as the signal is sent once for a purchase and not for
    // each copy.
    EXPECT_EQ(firsts, (std::vector{true, false}));
    EXPECT_EQ(&Calculator::GetItemFromFactoryStatID("stat_emu"), &kiwi);
    EXPECT_TRUE(Calculator::GetItemFromFactoryStatID("stat_unknown").IsErrorItem());

    // Without increment the purchase goes through but the number owned stays at 2.
    Calculator::BuyItem({.item = &kiwi, .increment = false});
    EXPECT_EQ(kiwi.owned(), 2) << "it was used up";
}

TEST_F(Purchases, AnEndOfTheWorldTakesTheBank) {
    ItemInfo& meteor = Goods({.effects = {{"", 0, EffectMetaType::ZERO_BANK}}});
    Cry full{1, 2, 3, 4, 5, 6, 7, 8};
    Calculator::RestoreBank(full);
    Calculator::BuyItem(meteor);
    // In play only the third currency survives the end of the world. In the background the last
    // two are kept as well.
    EXPECT_EQ(Calculator::bank(), Cry::MakeC(3));
    Calculator::RestoreBank(full);
    Calculator::BuyItem({.item = &meteor, .inBackground = true});
    EXPECT_EQ(Calculator::bank(), Cry(0, 0, 3, 0, 0, 0, 7, 8));
}

TEST_F(Purchases, ACardRisesForItsCopiesAndScience) {
    struct Case {
        const char* what;
        SimulationOrigin simulation;
        double level, copies, science;
        bool rises;
        double left;
    };
    for (auto [what, simulation, level, copies, science, rises, left] : {
             // Copies and science must both suffice. Level 1 asks for 2 copies and 50 science, so
             // 49 are refused. At level 12 the Dinosaurs take 80000 of 90000 and the Beyond takes
             // 10000. Level 20 is the last, whatever is left to spend.
             Case{"the first level", Dinosaurs, 0, 1, 10, true, 0},
             Case{"too few copies", Dinosaurs, 1, 1, 50, false, 50},
             Case{"too little science", Dinosaurs, 1, 2, 49, false, 49},
             Case{"a high level", Dinosaurs, 12, 5000, 90000, true, 10000},
             Case{"the same in the Beyond", Beyond, 12, 5000, 90000, true, 80000},
             Case{"up to the last level", Beyond, 19, 5000, 10000, true, 0},
             Case{"and no further", Beyond, 20, 5000, 10000, false, 10000},
         }) {
        SCOPED_TRACE(what);
        GameScene::SetSimulation(simulation);
        ItemInfo& card = Goods({.type = "card", .startOwned = level});
        card.progress = copies;
        Calculator::RestoreBank(Cry::MakeE(science));
        EXPECT_EQ(Calculator::UpgradeCard(card), rises);
        // rises counts as 0 or 1 here. Copies are used up by a rise and kept by a refusal.
        EXPECT_EQ(card.owned(), level + rises);
        EXPECT_EQ(card.progress, rises ? 0 : copies);
        EXPECT_EQ(Calculator::bank().e, left);
    }
}

TEST_F(Purchases, SomeUpgradesHaveFactorsOfTheirOwn) {
    ItemInfo& soup = Goods({.type = "soup",
                            .origin = MainSimulation,
                            .tags = {MetaTag::PRIMORDIAL_SOUP},
                            .baseIncomeRate = Cry::MakeA(1)});
    EXPECT_EQ(Calculator::CapacitorBonus(Garden::Primordial), 1);
    Goods({.type = "a_boost_2", .effects = {{"", 0.5}}, .startOwned = 2});
    // Two upgrades of 0.5 make a factor of 1 + 2 x 0.5 = 2, applied once for every five levels
    // owned: 14 levels hold two whole fives, 2 x 2 = 4, and 15 hold three, 8.
    for (auto [levels, factor] : {std::pair{4, 1}, {5, 2}, {14, 4}, {15, 8}}) {
        soup.SetOwned(levels);
        // Has to come after SetOwned, so that the factor is worked out from the new level and not
        // from stats of the one before.
        upgradeStats().MarkStale();
        EXPECT_EQ(Calculator::CapacitorBonus(Garden::Primordial), factor) << levels;
    }
    Goods({.type = "a_flux_2", .effects = {{"", 0.05}}, .startOwned = 3});
    // This upgrade lowers its factor, 1 - 3 x 0.05 = 0.85, while the next one raises it, 1 + 4 x
    // 0.1 = 1.4. A stack without an upgrade has the factor 1.
    EXPECT_EQ(Calculator::CanisterCompressionBonus(), 0.85);
    Goods({.type = "store_riduvi_uprgade_stack_4", .effects = {{"", 0.1}}, .startOwned = 4});
    EXPECT_EQ(Calculator::RiduviStackBonus(4), 1.4);
    EXPECT_EQ(Calculator::RiduviStackBonus(5), 1);
}
