/*
 * Pins down what the item tables hold and how the lookups on them answer. The table tests compare
 * sizes, order and single rows, and also that reading the tables adds no data faults. The lookup
 * tests build bare items from an id and a category and ask where they are shown, whether they
 * belong to the player and what they are called. Unknown ids are tried too, since some lookups
 * fall back to a default where others return nothing.
 */
#include "items/ItemDefs.h"

#include <gmock/gmock.h>

#include "core/GameViewID.h"
#include "engine/system/DataFile.h"
#include "support/FreshItems.h"

using namespace game;

namespace {

const ItemDefinition& Find(const ItemRows& rows, std::string_view id) {
    auto found = std::ranges::find(rows, id, &ItemDefinition::type);
    // Throwing makes a missing id fail the test by name, where dereferencing end() would be
    // undefined.
    if (found == rows.end()) throw std::out_of_range(fmt::format("no item {}", id));
    return *found;
}

ItemDefinition Item(std::string id, CategoryType category = CategoryType::UPGRADE) {
    ItemDefinition item;
    item.type = std::move(id);
    item.category = category;
    return item;
}

}   // namespace

// Saves and other tables rely on the ids, on their order and on what an item starts with: more may come, but none goes.
TEST(ItemDefs, HoldTheItemsThatStandInNoTree) {
    // The counter is shared by the whole program, so it is compared with its earlier value and not
    // with zero.
    int faults = engine::DataFile::FaultCount();
    EXPECT_GE(ItemDefs::GetMainDefs().size(), 531);
    EXPECT_GE(ItemDefs::GetTagDefs().size(), 13);
    // The parts add up to 480 rows.
    EXPECT_GE(ItemDefs::GetMetaDefs().size(), 426 + 1 + 10 + 16 + 2 + 7 + 16 + 2);
    EXPECT_GE(ItemDefs::GetDinoAchievementDefs().size(), 50);
    EXPECT_GE(ItemDefs::GetBeyondAchievementDefs().size(), 200);
    EXPECT_EQ(engine::DataFile::FaultCount(), faults);

    // One set spans all five tables, so an id that stands in two of them fails just like one
    // repeated within a table. The set holds views into the rows and copies no text.
    std::set<std::string_view> ids;
    for (const ItemRows* rows : {&ItemDefs::GetMainDefs(), &ItemDefs::GetTagDefs(), &ItemDefs::GetMetaDefs(),
                                 &ItemDefs::GetDinoAchievementDefs(), &ItemDefs::GetBeyondAchievementDefs()})
        for (const ItemDefinition& item : *rows)
            EXPECT_TRUE(ids.insert(item.type).second) << item.type << " stands twice";

    const ItemRows &main = ItemDefs::GetMainDefs(), &meta = ItemDefs::GetMetaDefs();
    EXPECT_EQ(Find(main, "item_error").startOwned, BigNumber(-1));
    // Find returns a reference into the table, so comparing addresses compares row order. This
    // works only for two rows of the same table.
    EXPECT_LT(&Find(main, "item_error"), &Find(main, "ach_"));
    EXPECT_LT(&Find(main, "ach_"), &Find(main, "gs_ter_comp"));
    EXPECT_LT(&Find(meta, "store_voyager_2"), &Find(meta, "a_neutrino_relic"));

    const ItemDefinition& apollo = Find(ItemDefs::GetMetaDefs(), "store_apollo");
    EXPECT_EQ(apollo.baseCost, Cry::MakeC(50.0));
    EXPECT_EQ(apollo.required.size(), 4);
    EXPECT_EQ(apollo.spriteReference, ItemSpriteReference::Content("VaradodizStore", "store_apollo"));
    EXPECT_EQ(Find(ItemDefs::GetMetaDefs(), "ach_badge_cat_3_fix").spriteIndex, 13009);
    EXPECT_EQ(Find(ItemDefs::GetBeyondAchievementDefs(), "ab_horsehead_2").spriteReference.SpriteName(),
              "beyond_shared_5253");
}

TEST(ItemDefs, KnowWhatBelongsToThePlayer) {
    EXPECT_TRUE(ItemDefs::IsMetaVar(Item("stat_currency")));
    EXPECT_TRUE(ItemDefs::IsMetaVar(Item("store_riduvi_uprgade_stack_20")));
    EXPECT_TRUE(ItemDefs::IsMetaVar(Item("stat_chronos_ticks")));
    EXPECT_FALSE(ItemDefs::IsMetaVar(Item("item_dna")));

    ItemDefinition item = Item("a_nanobot_3");
    // One NANOBOT effect is enough, even behind a STANDARD one.
    item.effects = {{"", 1, EffectMetaType::STANDARD}, {"", 1, EffectMetaType::NANOBOT}};
    EXPECT_TRUE(ItemDefs::IsMetaVar(item));
    // The effects are cleared so that the answer below cannot come from them.
    item.effects.clear();
    item.tags = {MetaTag::IAP, MetaTag::ACHIEVEMENT_SECRET};
    EXPECT_TRUE(ItemDefs::IsMetaVar(item));
}

TEST(ItemDefs, KnowWhereAnItemIsShown) {
    FreshItems items;
    // Kept as a reference because identity matters below: the registered shark is shown in the
    // ocean, while a copy with the same id and category is shown in the tree.
    const ItemInfo& shark = ItemInfo::RegisterMe(Item("item_shark", CategoryType::RESEARCH));
    EXPECT_EQ(ItemDefs::GetItemView(Item("item_sponge")), GameViewID::GARDEN_OCEAN);
    EXPECT_EQ(ItemDefs::GetItemView(Item("item_sponge", CategoryType::RESEARCH)), GameViewID::TREE);
    EXPECT_EQ(ItemDefs::GetItemView(shark), GameViewID::GARDEN_OCEAN);
    EXPECT_EQ(ItemDefs::GetItemView(Item("item_shark", CategoryType::RESEARCH)), GameViewID::TREE) << "a copy";
    EXPECT_EQ(ItemDefs::GetItemView(Item("item_shark", CategoryType::ASCENSION)), GameViewID::ASCENSION);
    // EARTH is also the fallback for an unknown id. As "k_cyborg" is really mapped there, only the
    // Try form can tell a mapping from the fallback.
    EXPECT_EQ(ItemDefs::GetItemView(Item("tech_unheard_of")), GameViewID::EARTH);
    EXPECT_EQ(ItemDefs::TryGetMappedGardenView("k_cyborg"), GameViewID::EARTH);
    EXPECT_EQ(ItemDefs::TryGetMappedGardenView("tech_unheard_of"), std::nullopt);

    EXPECT_EQ(ItemDefs::GetModelURL("constellation_canes_venaciti"), "model/constellation_CanesVenaticiTree");
    // The same split holds for models: a placeholder path from one lookup, null from the other.
    EXPECT_EQ(ItemDefs::GetModelURL("tech_unheard_of"), "model/node_temp");
    EXPECT_EQ(ItemDefs::TryGetModelURL("tech_unheard_of"), nullptr);
}

TEST(ItemDefs, NumberTheUpgradesOfASeries) {
    for (auto [id, number] : {std::pair{"a_life_tap", ""},
                              {"a_entropy_tap_20", "XX"},
                              {"a_prediction_matrix_speed_0", "I"},
                              {"a_entrobit_doubler_8", "IX"},
                              {"a_nanobot_7", ""}}) {
        SCOPED_TRACE(id);
        // Stops here on a missing title, before the next line dereferences it.
        ASSERT_TRUE(ItemDefs::FindAscensionTitle(id));
        EXPECT_EQ(ItemDefs::FindAscensionTitle(id)->suffixString, number);
    }
    EXPECT_EQ(ItemDefs::FindAscensionTitle("item_dna"), nullptr);
    EXPECT_EQ(*ItemDefs::FindAscensionExplanation("a_primordial_capacitor_3"), "primordial_capacitor_detail");
}

TEST(ItemDefs, MakeIdsThatNobodyElseHas) {
    // Both of the last two names are empty. They differ in that a default string_view holds a null
    // pointer, and that one gets "unique" as its stem.
    for (auto [name, begin] : {std::pair(std::string_view("RankDisplay"), "RankDisplay_u"),
                               {std::string_view(""), "_u"},
                               {std::string_view(), "unique_u"}})
        EXPECT_TRUE(ItemDefs::CreateUniqueifiedId(name).starts_with(begin)) << begin;
    EXPECT_NE(ItemDefs::CreateUniqueifiedId("twin"), ItemDefs::CreateUniqueifiedId("twin"));
}

TEST(ItemDefs, HoldGroupsAndLinks) {
    int faults = engine::DataFile::FaultCount();
    std::map<std::string, size_t> sizes;
    // Sizes are summed because a file name may come up more than once.
    for (const auto& [table, ids] : ItemDefs::IdsInTables()) sizes[table] += ids.size();
    EXPECT_GE(sizes["item_views.txt"], 153);
    EXPECT_GE(sizes["item_models.txt"], 479);
    EXPECT_GE(sizes["upgrade_titles.txt"], 471);
    EXPECT_GE(sizes["upgrade_explanations.txt"], 93);
    EXPECT_GE(ItemDefs::LogitItemIDs().size(), 70);
    EXPECT_GE(ItemDefs::LinkedLogitStoreReqs().Size(), 73);
    EXPECT_GE(ItemDefs::LinkedGlitchNodes().Size(), 52);
    EXPECT_EQ(*ItemDefs::LinkedModulesToGlitch().Find("a_feliform"), "glitch_feliformes");
    // Both ids are store icons, so the prefix alone must not decide.
    EXPECT_TRUE(ItemDefs::IsGrantOnlyProfileIcon("store_icon_reboot_reward_1"));
    EXPECT_FALSE(ItemDefs::IsGrantOnlyProfileIcon("store_profile_1"));
    EXPECT_EQ(engine::DataFile::FaultCount(), faults);
}
