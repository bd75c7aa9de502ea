#include "tree/nodes/TileState.h"

#include <gtest/gtest.h>

#include "items/ItemLiterals.h"
#include "support/WholeGame.h"

using namespace game;

namespace {
struct TileStates : WholeGame {
    TileStates() { OpenWithoutScene(); }
};
}   // namespace

TEST_F(TileStates, WhatTheStoreSellsIsAnnouncedOnceItIsOnSale) {
    const ItemInfo& seaPen = *"item_sea_pen"_item;
    "stat_ascend"_item->SetOwned(1);   // levels count from the second run on
    "item_radial_symmetry"_item->SetOwned(1);
    EXPECT_EQ(TileStateOf(*"item_nerves"_item), TileState::NotYet);
    EXPECT_EQ(TileStateOf(seaPen), TileState::Hidden) << "the store doesn't offer it yet";
    "item_shell"_item->SetOwned(1);
    "stat_total_player_level"_item->SetOwned(11);
    EXPECT_EQ(TileStateOf(seaPen), TileState::ToCome);
}

TEST_F(TileStates, ASharkThatWasAPrizeStaysUnseenUntilItsBranchHasGrown) {
    const ItemInfo& shark = *"item_shark_leopard"_item;
    "item_shark"_item->SetOwned(1);
    "item_shark_leopard"_item->SetOwned(1);
    EXPECT_EQ(TileStateOf(shark), TileState::Hidden);
    "item_replace_teeth"_item->SetOwned(1);
    EXPECT_EQ(TileStateOf(shark), TileState::Complete);
}
