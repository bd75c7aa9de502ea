#include "game/rules/StoryUnlocks.h"

#include <gtest/gtest.h>

#include "items/ItemRegistration.h"
#include "support/FreshItems.h"

using namespace game;

TEST(StoryUnlocks, BringWhatTheRankHasEarnedAndLeaveTheRest) {
    FreshItems items;
    RegisterItems(SimulationOrigin::MainSimulation);
    ItemInfo::FindItem("stat_dino_rank").SetOwned(6);
    ItemInfo::FindItem("achievement_turtle").SetOwned(2);
    CheckReptileUnlock();
    for (auto [id, owned] :
         {std::pair{"achievement_turtle", 2}, {"achievement_crocodillians", 1}, {"achievement_lizards", 0}})
        EXPECT_EQ(ItemInfo::FindItem(id).owned(), owned) << id;
}
