#include "save/migration/SaveMigration.h"

#include "engine/base/Log.h"
#include "save/migration/MutagenRepair.h"
#include "save/migration/SaveRepairs.h"
#include "support/FreshItems.h"

#include <gtest/gtest.h>

namespace game {

TEST(SaveMigration, GivesFrozenMutagenBackAsKnowledge) {
    struct Case {
        const char *mutagen, *knowledge, *repairedMutagen, *repairedKnowledge;
        LegacyMutagenMigrationResult result;
        int version;
    };
    using enum LegacyMutagenMigrationResult;
    for (auto [mutagen, knowledge, repairedMutagen, repairedKnowledge, result, version] : {
             Case{"1E+17", "5", "10000000", "9.999999999e+16", Repaired, 4},
             // Once the bank has been loaded and saved, it is a number.
             Case{"1E+17", "abc", "1E+17", "abc", DeferredInvalidKnowledge, 2},
             Case{"1E+17", "1E+300", "1E+17", "1E+300", SkippedUnsafeKnowledge, 4},
             Case{"1E+15", "5", "1E+15", "5", NoRepairNeeded, 4},
         }) {
        SCOPED_TRACE(mutagen + std::string(" and ") + knowledge);
        engine::LogWatch log;
        engine::OrderedMap<std::string, std::string> texts;
        texts.Set("bank_e", mutagen);
        texts.Set("bank_g", knowledge);
        int migrated = 2;
        EXPECT_EQ(LegacyMutagenSaveRepair::ApplyMigration(texts, migrated, 1e7), result);
        EXPECT_EQ(migrated, version);
        EXPECT_EQ(*texts.Find("bank_e"), repairedMutagen);
        EXPECT_EQ(*texts.Find("bank_g"), repairedKnowledge);
    }
}

TEST(SaveMigration, KeepsTheLargestOfSeveralCopiesOfAnItem) {
    SaveFile save;
    save.metaVars.Set("stat_durire", ItemSaveData(7));
    save.customVars.Set("stat_durire", "9");
    save.mainItems.Set("stat_durire", ItemSaveData(8));
    save.metaVars.Set("store_map_mode", ItemSaveData(1));
    for (int time = 0; time < 2; ++time) MigrateData(save);
    EXPECT_EQ(save.metaVars.Find("stat_durire")->bigOwned, 9 + 15) << "with the price of the map mode, once";
    EXPECT_FALSE(save.customVars.Has("stat_durire") || save.mainItems.Has("stat_durire"));
}

TEST(SaveMigration, LeavesAnItemWithWhatItStartsWith) {
    SaveFile save;
    save.customVars.Set("ach_neutrino", "-1");
    save.mainItems.Set("stat_total_player_level", ItemSaveData(1));
    MigrateData(save);
    EXPECT_EQ(save.metaVars.Find("ach_neutrino")->bigOwned, -1) << "the prize is withheld, not due";
    EXPECT_EQ(save.metaVars.Find("stat_total_player_level")->bigOwned, 1);
}

TEST(SaveMigration, ModulesOfLargerStepsKeepWhatTheyGaveOnce) {
    SaveFile save;
    save.metaVars.Set("store_riduvi_uprgade_stack_7", ItemSaveData(20));
    save.metaVars.Set("store_riduvi_uprgade_stack_11", ItemSaveData(3));
    for (int time = 0; time < 2; ++time) MigrateData(save);
    EXPECT_EQ(save.metaVars.Find("store_riduvi_uprgade_stack_7")->bigOwned, 100);
    EXPECT_EQ(save.metaVars.Find("store_riduvi_uprgade_stack_11")->bigOwned, 8);
}

TEST(SaveMigration, OwnsEverySharkUpToTheLast) {
    FreshItems items;
    for (const char* id : {"item_shark", "item_shark_leopard", "item_shark_whale", "item_shark_tiger",
                           "item_shark_white", "item_shark_hammer"}) {
        ItemInfo::RegisterMe({.type = id});
    }
    ItemInfo::FindItem("item_shark_leopard").SetOwned(4);
    ItemInfo::FindItem("item_shark_white").SetOwned(1);
    MigrateDataAfterLoad({});
    EXPECT_EQ(ItemInfo::FindItem("item_shark_leopard").owned(), 4);
    for (const char* id : {"item_shark", "item_shark_whale", "item_shark_tiger"})
        EXPECT_EQ(ItemInfo::FindItem(id).owned(), 1) << id;
    EXPECT_EQ(ItemInfo::FindItem("item_shark_hammer").owned(), 0);
}

TEST(SaveMigration, KeepsOpenWhatWasBoughtBeforeALevelOpenedIt) {
    FreshItems items;
    ItemInfo::RegisterMe({.type = "stat_total_player_level"});
    for (const char* id : {"bought", "new"}) {
        ItemInfo::RegisterMe({.type = id,
                              .category = CategoryType::RESEARCH_TECH,
                              .required = {{.id = "stat_total_player_level", .need = 9}}});
    }
    ItemInfo::FindItem("bought").MarkAsBought();
    MigrateDataAfterLoad({});
    PatchGlitches();
    EXPECT_FALSE(ItemInfo::FindItem("bought").IsSimScoreLocked());
    EXPECT_TRUE(ItemInfo::FindItem("new").IsSimScoreLocked());
}

TEST(SaveMigration, PaysForDesyncedConstellationsOnce) {
    FreshItems items(SimulationOrigin::Beyond);
    for (const char* id : {"ab_aqua_5", "ab_leo_5", "stat_constellation_currency"}) ItemInfo::RegisterMe({.type = id});
    for (const char* id : {"constellation_aquarius", "constellation_leo"})
        ItemInfo::RegisterMe({.type = id, .levels = {0, 10, 20}});
    for (const char* id : {"ab_aqua_5", "ab_leo_5"}) ItemInfo::FindItem(id).SetOwned(1);
    engine::LogWatch log;
    for (int time = 0; time < 2; ++time) MigrateDataAfterLoad({});
    EXPECT_EQ(ItemInfo::FindItem("constellation_leo").owned(), 10);
    EXPECT_EQ(ItemInfo::FindItem("stat_constellation_currency").owned(), 25);
    EXPECT_EQ(log.Count("2 trophies desynced"), 1);
}

TEST(SaveRepairs, OwnAGlitchWithWhatItStandsFor) {
    FreshItems items;
    for (const char* id : {"item_fish", "stat_fish", "glitch_fish", "stat_turtle", "glitch_turtle", "glitch_snake"})
        ItemInfo::RegisterMe({.type = id});
    ItemInfo::FindItem("item_fish").SetOwned(2);
    ItemInfo::FindItem("stat_turtle").SetOwned(1);
    PatchGlitches();
    EXPECT_EQ(ItemInfo::FindItem("glitch_fish").owned(), 1);
    EXPECT_EQ(ItemInfo::FindItem("glitch_turtle").owned(), 1);
    EXPECT_EQ(ItemInfo::FindItem("glitch_snake").owned(), 0);
}

TEST(SaveRepairs, CountRanksAnewWhenTheyHaveFractions) {
    FreshItems items;
    for (const char* id : {"stat_dino_rank", "stat_durire"}) ItemInfo::RegisterMe({.type = id});
    engine::LogWatch log;
    SaveFile save;
    EXPECT_FALSE(CheckSaveForKnownCorruption(save).IsFound());
    save.metaVars.Set("stat_dino_rank", ItemSaveData(0.4));
    save.metaVars.Set("stat_durire", ItemSaveData(1.25));
    for (int collected : {10, 8, 7}) {
        save.dinoRanks.push_back(
            {.completed = collected, .collected = collected, .missions = std::vector<MissionSaveData>(10)});
    }
    save.dinoItems.Set("d_trex", ItemSaveData(2.5));
    ItemInfo::FindItem("stat_durire").SetOwned(1.25);
    SaveCorruption found = CheckSaveForKnownCorruption(save);
    ASSERT_TRUE(found.dinoRank && found.logits && !found.beyondRank);
    PatchBetaCorruption(save, found);
    EXPECT_EQ(ItemInfo::FindItem("stat_dino_rank").owned(), 3);
    EXPECT_EQ(ItemInfo::FindItem("stat_durire").owned(), 12) << "halves go to the even neighbour";
    EXPECT_EQ(save.dinoItems.Find("d_trex")->bigOwned, 25);
}

}   // namespace game
