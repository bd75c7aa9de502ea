#include "items/ItemSprites.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"

using namespace game;

TEST(ItemSprites, AreNamedByTheKindOfItem) {
    using enum CategoryType;
    struct Case {
        ItemDefinition item;
        const char* atlas;
    };
    // The category alone doesn't decide. The upgrades here differ in origin, the achievements in
    // tag, and the first two store entries in the slot of their cost: 50 in A leads to
    // DurireStore, 50 in C to VaradodizStore. The two icon entries share category and tag, so
    // between them the type makes the difference.
    for (const Case& c : {
             Case{{.type = "item_dna", .origin = SimulationOrigin::MainSimulation, .category = UPGRADE},
                  "PrimarySimulation"},
             Case{{.type = "s_pluto", .origin = SimulationOrigin::Beyond, .category = UPGRADE}, "Beyond"},
             Case{{.type = "ac_dna_1", .category = ACHIEVEMENT, .tags = {MetaTag::ACHIEVEMENT_LIFE}}, "Achievements"},
             Case{{.type = "ach_trex", .category = ACHIEVEMENT, .tags = {MetaTag::ACHIEVEMENT_STORY}},
                  "SharedAchievements"},
             Case{{.type = "store_tea", .category = STORE, .baseCost = Cry::MakeA(50)}, "DurireStore"},
             Case{{.type = "store_apollo", .category = STORE, .baseCost = Cry::MakeC(50.0)}, "VaradodizStore"},
             Case{{.type = "store_icon_idea", .category = STORE, .tags = {MetaTag::STORE_PROFILE_ICON}}, "ProfileCore"},
             Case{{.type = "store_icon_Pack", .category = STORE, .tags = {MetaTag::STORE_PROFILE_ICON}}, "DurireStore"},
         }) {
        EXPECT_EQ(DefaultSprite(c.item), ItemSpriteReference::Content(c.atlas, c.item.type));
    }
    EXPECT_FALSE(DefaultSprite({.type = "ach_badge_tea", .category = ACHIEVEMENT, .tags = {MetaTag::ACHIEVEMENT_BADGE}})
                     .HasAnyValue());
    EXPECT_FALSE(DefaultSprite({.type = "tech_money"}).HasAnyValue());
}

TEST(ItemSprites, MissingOnesAreSeenAndCountersHaveNone) {
    engine::LogWatch log;
    ItemInfo::RegisterMe({.type = "item_error"});
    EXPECT_EQ(ItemInfo::RegisterMe({.type = "stat_taps", .category = CategoryType::STAT}).icon(), nullptr);
    EXPECT_EQ(ItemInfo::FindItem("item_unheard_of").icon(), nullptr);
    ItemInfo& unseen =
        ItemInfo::RegisterMe({.type = "item_unseen", .spriteReference = {"sprites/atlases/Missions", "unseen"}});
    EXPECT_EQ(unseen.icon(), engine::MissingSprite("item_unseen"));
    // Two items that each show the other's picture end at a stand-in, not in an endless search.
    ItemInfo& one = ItemInfo::RegisterMe({.type = "item_one", .displayType = "item_two"});
    ItemInfo::RegisterMe({.type = "item_two", .displayType = "item_one"});
    EXPECT_EQ(one.icon(), engine::MissingSprite("item_two"));
}
