#include "economy/Calculator.h"
#include "engine/system/ContentFolder.h"
#include "items/ItemLiterals.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"

using namespace game;

namespace {

using TheSave = WholeGame;

// Saves as the versions of the game wrote them. They are never written anew.
std::filesystem::path KeptSave(const char* name) {
    return std::filesystem::canonical(engine::ContentFolder()).parent_path() / "tests/save/kept" / name;
}

}   // namespace

TEST_F(TheSave, HoldsTheBankAndAllThatWasEverEarned) {
    OpenWithoutScene();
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
    Pass(0.9);
    Kill();
    OpenWithoutScene();
    EXPECT_EQ("item_amino_acid"_item->owned(), 2);
}

TEST_F(TheSave, OfTheFirstVersionLoadsWithEverythingInIt) {
    const SaveFile old = SaveFileIO::ReadSaveFileFromFilename(KeptSave("two-hours-0.1.0.gd")).save;
    ASSERT_GT(old.mainItems.Size(), 200u);
    std::filesystem::copy_file(KeptSave("two-hours-0.1.0.gd"), SaveFileIO::GetSaveSlotFilename(SaveFileIO::SaveSlot1));
    OpenWithoutScene();
    ASSERT_TRUE(SaveSystem::SaveGameAndWait());

    // A start may add what the player has earned, but takes nothing.
    for (const SaveFile::Items* items : {&old.mainItems, &old.metaVars}) {
        for (const auto& [id, data] : *items) {
            if (data.bigOwned > 0) EXPECT_GE(ItemInfo::FindItem(id).BigOwned(), data.bigOwned) << id;
        }
    }
    const auto& texts = SaveSystem::save().customVars;
    for (const char* key :
         {"bank", "bank_b", "bank_c", "bank_d", "statTotal", "statTotalIdeas", "totalTimePlayed", "PlayDate"}) {
        ASSERT_NE(old.customVars.Find(key), nullptr) << key;
        EXPECT_THAT(texts.Find(key), testing::Pointee(*old.customVars.Find(key))) << key;
    }
}
