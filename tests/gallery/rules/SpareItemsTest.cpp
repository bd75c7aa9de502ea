/*
 * Registers small sets of items and asks questions about how they are linked: what an item
 * requires, which cards act on it and how many copies of a card were collected. The answers come
 * from the registered items, so the fixture starts each test with a fresh set.
 */
#include "gallery/rules/SpareItems.h"

#include <gtest/gtest.h>

#include "gallery/rules/SpareEconomy.h"
#include "items/ItemCards.h"
#include "support/FreshItems.h"
#include "support/Goods.h"

using namespace game;

struct SpareItems : testing::Test {
    FreshItems items;
};

TEST_F(SpareItems, TellWhatAnItemNeeds) {
    ItemInfo& rank = Statistic("stat_beyond_rank");
    ItemInfo& level = Statistic("stat_total_player_level", 4);
    Goods({.type = "store_egg", .category = CategoryType::STORE});
    Goods({.type = "soup"});
    // Of the four requirements only the soup is NORM, and the other three are the ones counted as
    // invisible. The level stands at 4 and 5 is needed, so the score is one short until it is
    // raised.
    ItemInfo& fish = Goods({.type = "fish",
                            .required = {{"store_egg", 0, ConnectionType::NONE},
                                         {"soup", 4, ConnectionType::NORM},
                                         {"stat_beyond_rank", 7, ConnectionType::NONE},
                                         {"stat_total_player_level", 5, ConnectionType::SPECIAL}}});
    EXPECT_EQ(GetInvisibleReqCount(fish), 3);
    EXPECT_EQ(FindRankedStat(fish)->foundInfo, &rank);
    EXPECT_EQ(FindRankedStat(fish)->need, 7);
    EXPECT_FALSE(HasRequiredSimScore(fish));
    level.SetOwned(5);
    EXPECT_TRUE(HasRequiredSimScore(fish));
}

TEST_F(SpareItems, TellTheCardsOfABar) {
    ItemInfo& bar = Goods({.type = "bar"});
    ItemInfo& card = Goods({.type = "card", .nodeType = NodeType::MANAGER, .effects = {{"bar"}, {"BEYOND_MOON"}}});
    // Also acts on the bar but is no MANAGER, so it is not among the bar's managers.
    Goods({.type = "tool", .effects = {{"bar"}}});
    EXPECT_EQ(GetMyManagers(bar), std::vector{&card});
    // There is one entry for each effect, in their order. The effect on "bar" comes out as
    // ACHIEVEMENT_STORY.
    EXPECT_EQ(GetSpecialEffectTargets(card), (std::vector{MetaTag::ACHIEVEMENT_STORY, MetaTag::BEYOND_MOON}));
}

TEST_F(SpareItems, CountTheCopiesOfACard) {
    ItemInfo& card = Goods({.type = "card", .startOwned = 3});
    card.progress = 4;
    // Three owned copies use the sum at index 2, one below the amount, and the progress of 4 is
    // added.
    EXPECT_EQ(GetTotalCards(card), SpareEconomy::GetCardsNeededSummed()[2] + 4);
    // Below zero there is no such index. The result is 0 although the progress is still 4.
    card.SetOwned(-1);
    EXPECT_EQ(GetTotalCards(card), 0);
}
