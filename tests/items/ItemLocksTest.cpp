#include <gtest/gtest.h>

#include "support/FreshItems.h"

using namespace game;
using CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::ASCENSION, CategoryType::STORE;
using enum SimulationOrigin;

namespace {

class ItemLocks : public testing::Test {
protected:
    FreshItems items;

    ItemInfo& Stat(std::string id, double owned) {
        return ItemInfo::RegisterMe({.type = std::move(id), .startOwned = owned});
    }
};

}   // namespace

TEST_F(ItemLocks, OpenOnceMoreIsOwnedThanNeeded) {
    ItemInfo& fish = Stat("item_fish", 2);
    ItemInfo& reptile = ItemInfo::RegisterMe(
        {.type = "item_reptile", .category = UPGRADE, .required = {{"item_fish", 2, ConnectionType::NORM}}});
    ItemInfo& shortcut = ItemInfo::RegisterMe(
        {.type = "item_bird", .category = UPGRADE, .required = {{"item_fish", 99, ConnectionType::SPECIAL}}});
    EXPECT_TRUE(reptile.required[0].IsMet()) << "a condition is content with what it needs";
    EXPECT_TRUE(reptile.locked());
    EXPECT_TRUE(reptile.AnyReqUnlocked());
    EXPECT_FALSE(shortcut.locked()) << "special lines never lock";

    fish.SetOwned(3);
    EXPECT_FALSE(reptile.locked());
    fish.SetOwned(0);
    EXPECT_FALSE(reptile.locked()) << "what was open stays open ...";
    reptile.OnResetInstanceCaches();
    EXPECT_TRUE(reptile.locked()) << "... until a reset";
}

TEST_F(ItemLocks, AskForRanksInEachSimulation) {
    struct Case {
        const char* what;
        SimulationOrigin simulation;
        CategoryType category;
        Req required;
        double simLevel, dinoRank, beyondRank, reboots;
        bool locked;
    };
    using enum ConnectionType;
    Req sim10{"stat_total_player_level", 10, SPECIAL}, dino5{"stat_dino_rank", 5, NORM},
        beyond5{"stat_beyond_rank", 5, NORM};
    for (auto& [what, simulation, category, required, simLevel, dinoRank, beyondRank, reboots, locked] : {
             Case{"five levels ahead", MainSimulation, RESEARCH, sim10, 5, 0, 0, 1, true},
             Case{"four levels ahead", MainSimulation, RESEARCH, sim10, 6, 0, 0, 1, false},
             Case{"generators show at any level", MainSimulation, UPGRADE, sim10, 1, 0, 0, 1, false},
             Case{"before the first reboot", MainSimulation, UPGRADE, sim10, 50, 0, 0, 0, true},
             Case{"ascension below the rank", MainSimulation, ASCENSION, dino5, 0, 4, 0, 1, true},
             Case{"ascension at the rank", MainSimulation, ASCENSION, dino5, 0, 5, 0, 1, false},
             Case{"dinosaurs at the rank", Dinosaurs, UPGRADE, dino5, 0, 5, 0, 0, true},
             Case{"dinosaurs above it", Dinosaurs, UPGRADE, dino5, 0, 6, 0, 0, false},
             Case{"the Beyond at the rank", Beyond, UPGRADE, beyond5, 0, 0, 5, 0, true},
             Case{"the Beyond above it", Beyond, UPGRADE, beyond5, 0, 0, 6, 0, false},
             Case{"events know no ranks", Event, UPGRADE, dino5, 0, 0, 0, 0, false},
         }) {
        SCOPED_TRACE(what);
        FreshItems fresh(simulation);
        Stat("stat_total_player_level", simLevel);
        Stat("stat_dino_rank", dinoRank);
        Stat("stat_beyond_rank", beyondRank);
        Stat("stat_ascend", reboots);
        EXPECT_EQ(ItemInfo::RegisterMe({.type = "item", .category = category, .required = {required}}).locked(),
                  locked);
    }
}

TEST_F(ItemLocks, StoresOpenOneRankLater) {
    ItemInfo& rank = Stat("stat_dino_rank", 5);
    ItemInfo& prestige = Stat("stat_dino_prestige", 0);
    ItemDefinition definition{
        .type = "store_egg", .category = STORE, .required = {{"stat_dino_rank", 5, ConnectionType::NORM}}};
    ItemInfo& egg = ItemInfo::RegisterMe(definition);
    EXPECT_EQ(egg.GetPlayerFacingRequiredDinoRank(), 6);
    EXPECT_TRUE(egg.IsDinoRankLocked());
    rank.SetOwned(6);
    EXPECT_FALSE(egg.IsDinoRankLocked());
    rank.SetOwned(1);
    prestige.SetOwned(2);
    EXPECT_FALSE(egg.IsDinoRankLocked()) << "whoever prestiged had every rank";
    EXPECT_EQ(ItemInfo::GetTotalDinoRanks(), 101);
}

TEST_F(ItemLocks, HideTheSharksUntilTheirBranchIsOpen) {
    ItemInfo& shark = Stat("item_shark_whale", 1);
    ItemInfo& teeth = Stat("item_replace_teeth", 0);
    EXPECT_TRUE(shark.locked());
    teeth.SetOwned(1);
    EXPECT_FALSE(shark.locked());
}
