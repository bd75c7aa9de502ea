/*
 * Checks how item descriptions in text become ItemDefinition rows. The text goes through
 * DataFile::Parse into ParseItemRows, and the rows come back in the order of the text. One test
 * reads a good text with a shared block at its head, the other puts in one bad line at a time and
 * watches DataFile's fault count.
 */
#include "items/ItemRows.h"

#include <gmock/gmock.h>

#include "engine/system/DataFile.h"

using namespace game;
using testing::ElementsAre;

namespace {

ItemRows Parse(std::string_view text) { return ParseItemRows(engine::DataFile::Parse(text, "test.txt")); }

}   // namespace

TEST(ItemRows, SayWhatAnItemIs) {
    ItemRows rows = Parse(R"(
common
	category upgrade
	tags ocean_garden
	sprite Missions

item item_fish
	node generator
	needs item_jelly_fish
	needs stat_total_player_level above 4 line none
	cost 3500 entropy 2.5e400 ideas
	income 12.5 entropy
	effect payout 0.5 item_sponge
	position 120 -45

item item_shark
	tags iap
	sprite_index 5011
)");
    ASSERT_EQ(rows.size(), 2);
    const ItemDefinition& fish = rows[0];
    EXPECT_EQ(fish.type, "item_fish");
    EXPECT_EQ(fish.category, CategoryType::UPGRADE);
    EXPECT_EQ(fish.nodeType, NodeType::GENERATOR);
    // The atlas comes from the common block and the sprite's name from the item's own type.
    EXPECT_EQ(fish.spriteReference, ItemSpriteReference("sprites/atlases/Missions", "item_fish"));
    EXPECT_EQ(fish.required[0].type, ConnectionType::NORM);
    EXPECT_EQ(fish.required[1].need, 4);
    EXPECT_EQ(fish.required[1].type, ConnectionType::NONE);
    // 2.5e400 is beyond the range of a double, so the amount must never pass through one.
    EXPECT_EQ(fish.baseCost, Cry(3500, BigNumber(2.5, 400), 0, 0, 0, 0, 0, 0));
    EXPECT_EQ(fish.baseIncomeRate, Cry::MakeA(12.5));
    EXPECT_EQ(fish.effects[0].type, EffectMetaType::PAYOUT);
    EXPECT_EQ(fish.effects[0].id, "item_sponge");
    EXPECT_EQ(fish.position, engine::Vector3(120, -45, 0));

    const ItemDefinition& shark = rows[1];
    // An item's tags add to the common ones, while its sprite_index puts the common atlas out of
    // use.
    EXPECT_THAT(shark.tags, ElementsAre(MetaTag::OCEAN_GARDEN, MetaTag::IAP));
    EXPECT_FALSE(shark.spriteReference.HasAnyValue());
    EXPECT_EQ(shark.spriteIndex, 5011);
}

TEST(ItemRows, ReportFaultsAndKeepTheRest) {
    for (const char* line :
         {"colour blue", "category vegetable", "cost 5 pebbles", "cost five entropy", "needs item_dna over 5"}) {
        SCOPED_TRACE(line);
        int before = engine::DataFile::FaultCount();
        ItemRows rows = Parse(fmt::format("item item_fish\n\t{}\n\towned 3\n", line));
        // The count runs on across parses, so only the difference tells. The owned line after the
        // bad one must still be read.
        EXPECT_EQ(engine::DataFile::FaultCount(), before + 1);
        ASSERT_EQ(rows.size(), 1);
        EXPECT_EQ(rows[0].startOwned, BigNumber(3));
    }
}
