/*
 * Sets state in a running game, ends the game, opens it again and compares what the save gave
 * back. Close saves on its way out, while Kill leaves only what had been saved before it.
 */
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "support/WholeGame.h"

using namespace game;

namespace {

using TheSave = WholeGame;

}   // namespace

TEST_F(TheSave, HoldsTheBankAndAllThatWasEverEarned) {
    OpenWithoutScene();
    // Eight different amounts, so that two which changed places in the save would show.
    const Cry bank(11, 22, 3, 4, 5, 6, 7, 8);
    Calculator::SetBank(bank);
    Calculator::statTotal = 1e30;
    Calculator::statTotalIdeas = 1e20;
    Calculator::prestige = 40;
    Calculator::prestigeCurGame = 30;
    Close();
    EXPECT_EQ(Calculator::statTotalIdeas, 0) << "nothing stays in memory";
    EXPECT_TRUE(Calculator::bank().IsZero());

    OpenWithoutScene();
    EXPECT_EQ(Calculator::bank(), bank);
    EXPECT_EQ(Calculator::statTotal, 1e30);
    EXPECT_EQ(Calculator::statTotalIdeas, 1e20);
    EXPECT_EQ(Calculator::prestige, 40);
    EXPECT_EQ(Calculator::prestigeCurGame, 30);
}

TEST_F(TheSave, HasAPurchaseWithinASecond) {
    OpenWithoutScene();
    for (const char* id : {"item_earth", "item_oceans", "item_primordial_soup", "item_amino_acid"})
        ItemInfo::FindItem(id).SetOwned(1);
    Calculator::GivePayment(Cry::MakeA(1e6));
    Pass(5);   // what the start and the new items have asked for is saved
    ASSERT_TRUE(Calculator::BuyItem(*"item_amino_acid"_item));
    // Stays just under the second that the test allows; the Kill after it must find the purchase
    // saved already, 1 + 1 = 2.
    Pass(0.9);
    Kill();
    OpenWithoutScene();
    EXPECT_EQ("item_amino_acid"_item->owned(), 2);
}

TEST_F(TheSave, GivesBackTheHairThatOlderVersionsLostByPayments) {
    OpenWithoutScene();
    "stat_durire"_item->SetOwned(BigNumber(115) - 100);
    // Makes sure that 115 - 100 really ends a little under 15 in BigNumber; otherwise the check
    // after loading would prove nothing.
    ASSERT_LT("stat_durire"_item->owned(), 15);
    Close();
    OpenWithoutScene();
    EXPECT_EQ("stat_durire"_item->owned(), 15);
}
