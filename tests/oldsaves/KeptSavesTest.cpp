/*
 * Puts kept save files, one per test instance, through the whole game to show that a player keeps
 * what they had and can play on. The fixture copies the file into a save slot before the test body
 * runs, so the next opening finds it there. One test compares the file with the live state of
 * three worlds and then with a newly written save; the other plays until one more mission is
 * claimed and expects the same totals after closing and opening.
 */
#include "economy/Calculator.h"
#include "missions/rules/PrimaryMissionController.h"
#include "save/LiveRecord.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "support/WholeGame.h"
#include "support/files/KeptSaves.h"
#include "support/players/SomebodyWhoPlays.h"

namespace game {

namespace {

class KeptSave : public WholeGame, public testing::WithParamInterface<std::filesystem::path> {
protected:
    // Without options copy_file throws if its target exists, so the slot has to be empty at this
    // point.
    KeptSave() { std::filesystem::copy_file(GetParam(), SaveFileIO::GetSaveSlotFilename(SaveFileIO::SaveSlot1)); }
};

}   // namespace

TEST_P(KeptSave, LoadsWithAllThatItHad) {
    const SaveFile old = SaveFileIO::ReadSaveFileFromFilename(GetParam()).save;
    // A file read as empty would leave the loops below nothing to compare, and they would pass.
    ASSERT_GT(old.mainItems.Size(), 200u);

    // A save also lists what its player hasn't got yet. A start may add what they have earned, but takes nothing.
    constexpr const char* LOST = " has gone or has another name: players lose it";
    using Parts = std::vector<const SaveFile::Items*>;
    SaveFile now;
    for (const auto& [world, parts] : {std::pair(SimulationOrigin::Dinosaurs, Parts{&old.dinoItems}),
                                       {SimulationOrigin::Beyond, {&old.beyondItems}},
                                       {SimulationOrigin::MainSimulation, {&old.mainItems, &old.metaVars}}}) {
        Kill();
        OpenWithoutScene(world);
        StoreLiveGame(now);
        for (const SaveFile::Items* items : parts) {
            for (const auto& [id, data] : *items) {
                const ItemInfo* item = ItemInfo::FindItemOrNull(id);
                EXPECT_TRUE(item) << id << LOST;
                // Owning more than before is allowed, less is not: 5 in the file passes with 7 and
                // fails with 4.
                if (item && data.bigOwned > 0) EXPECT_GE(item->BigOwned(), data.bigOwned) << id;
            }
        }
    }
    for (const auto& [name, text] : old.customVars) {
        bool isOfTheSave = name == "saveNumber" || name == "saveMigrateIndex";
        EXPECT_TRUE(isOfTheSave || now.customVars.Has(name) || ItemInfo::FindItemOrNull(name)) << name << LOST;
    }

    ASSERT_TRUE(SaveSystem::SaveGameAndWait());
    const auto& texts = SaveSystem::save().customVars;
    for (const char* key :
         {"bank", "bank_b", "bank_c", "bank_d", "statTotal", "statTotalIdeas", "totalTimePlayed", "PlayDate"}) {
        ASSERT_NE(old.customVars.Find(key), nullptr) << key;
        EXPECT_THAT(texts.Find(key), testing::Pointee(*old.customVars.Find(key))) << key;
    }
}

TEST_P(KeptSave, GoesOn) {
    OpenWithoutScene();
    auto claimed = [] {
        return std::ranges::count_if(primaryMissions()->Unit().AllMissions(), &MissionsV2::Mission::collected);
    };
    auto before = claimed();
    SomebodyWhoPlays player;
    while (claimed() == before && player.secondsPlayed < 4 * 3600) player.Play(600);
    EXPECT_GT(claimed(), before) << "no mission can be completed";
    BigNumber earned = Calculator::statTotal;
    int reboots = Calculator::GetMainSimPrestigeCount();
    Close();
    OpenWithoutScene();
    EXPECT_EQ(Calculator::statTotal, earned);
    EXPECT_EQ(Calculator::GetMainSimPrestigeCount(), reboots);
    EXPECT_GT(claimed(), before);
}

INSTANTIATE_TEST_SUITE_P(From, KeptSave, testing::ValuesIn(KeptSaves()),
                         [](const auto& save) { return LettersOf(save.param); });

}   // namespace game
