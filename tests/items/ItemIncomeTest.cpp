#include <gtest/gtest.h>

#include "economy/UpgradeStatsManager.h"
#include "items/ItemMatchers.h"
#include "support/FreshItems.h"

using namespace game;
using enum EffectMetaType;
using enum MetaTag;
using enum SimulationOrigin;

namespace {

class ItemIncome : public testing::Test {
protected:
    FreshItems items;

    ItemInfo& Card(std::string id, double owned, std::vector<Effect> effects, std::vector<MetaTag> tags = {}) {
        return ItemInfo::RegisterMe({.type = std::move(id),
                                     .nodeType = NodeType::MANAGER,
                                     .tags = std::move(tags),
                                     .effects = std::move(effects),
                                     .startOwned = owned});
    }
    ItemInfo& Bar(std::vector<MetaTag> tags = {}) {
        return ItemInfo::RegisterMe({.type = "bar",
                                     .category = CategoryType::UPGRADE,
                                     .nodeType = NodeType::PROGRESS_BAR,
                                     .tags = std::move(tags),
                                     .startOwned = 1,
                                     .baseIncomeRate = Cry::MakeA(5),
                                     .dVar3 = 4});
    }
};

}   // namespace

TEST_F(ItemIncome, OfAGeneratorIsMultipliedByResearchAndUpgrades) {
    GameScene::SetSimulation(MainSimulation);
    ItemInfo& fish = ItemInfo::RegisterMe({.type = "item_fish",
                                           .category = CategoryType::UPGRADE,
                                           .tags = {OCEAN_GARDEN},
                                           .startOwned = 10,
                                           .baseIncomeRate = Cry::MakeA(2)});
    ItemInfo& gills = ItemInfo::RegisterMe(
        {.type = "item_gills", .category = CategoryType::RESEARCH, .effects = {{"item_fish", 1}}, .startOwned = 1});
    ItemInfo::RegisterMe({.type = "a_upgrade",
                          .category = CategoryType::ASCENSION,
                          .effects = {{"", 2, ENTROPY_MULT}},
                          .startOwned = 1});
    EXPECT_EQ(fish.incomeRate(), Cry::MakeA(120));
    EXPECT_EQ(fish.incomeIncreaseFromPurchase(1), Cry::MakeA(12));

    gills.SetOwned(0);
    EXPECT_EQ(fish.incomeRate(), Cry::MakeA(120)) << "once a frame";
    ItemInfo::InvalidateCaches();
    EXPECT_EQ(fish.incomeRate(), Cry::MakeA(60));
    EXPECT_EQ(Bar().incomeRate(), Cry::zero) << "a progress bar earns by the cycle";
}

TEST_F(ItemIncome, PayoutsOfCardsFollowTheSimulation) {
    ItemInfo& bar = Bar();
    Card("first", 2, {{"bar", 0.5, PAYOUT}});
    Card("second", 5, {{"bar", 0.5, PAYOUT}});
    GameScene::SetSimulation(Event);
    EXPECT_EQ(bar.PayoutMultiplier(), 2.25) << "events multiply what each card says";
    GameScene::SetSimulation(Dinosaurs);
    EXPECT_EQ(bar.PayoutMultiplier(), 32) << "the last card's level counts";
    Card("epic", 2, {{"", 0, PAYOUT_EPIC}});
    Card("epic too", 4, {{"", 0, PAYOUT_EPIC}});
    EXPECT_EQ(bar.PayoutMultiplier(), 32 * 2 * 3);
}

TEST_F(ItemIncome, DinosaursThatEatBothHaveBothCards) {
    GameScene::SetSimulation(Dinosaurs);
    ItemInfo& bar = Bar({DINO_CARNIVORE, DINO_HERBIVORE});
    ItemInfo& herbivore = Card("d_herbivore", 9, {{"", 0, PAYOUT_RARE}});
    Card("d_carnivore", 4, {{"", 0, PAYOUT_RARE}});
    EXPECT_EQ(bar.PayoutMultiplier(), 2 * 3.75);
    bar.tags = {DINO_CARNIVORE};
    EXPECT_EQ(bar.PayoutMultiplier(), 2);
    bar.tags = {DINO_HERBIVORE};
    herbivore.SetOwned(30);
    EXPECT_EQ(bar.PayoutMultiplier(), 7.25) << "cards end where their table ends";
}

TEST_F(ItemIncome, InTheBeyondFindsItsCardsByKindOfBody) {
    GameScene::SetSimulation(Beyond);
    ItemInfo& star = Bar({BEYOND_CELESTIAL, BEYOND_STAR});
    star.currentLevelReached = 2;
    Card("speed", 3, {{"bar", 0, STANDARD}});
    Card("payout", 1, {{"bar", 0, PAYOUT}});
    Card("s_epic_speed", 1, {{"", 0, SPEED_EPIC}}, {BEYOND_CELESTIAL});
    Card("s_epic_speed_2", 5, {{"", 0, SPEED_EPIC}}, {BEYOND_SENTIENCE});
    Card("s_solar_winds", 2, {{"", 0, PAYOUT_RARE}});
    Card("trophy", 1, {{"BEYOND_STAR", 5, PAYOUT_EPIC}, {"BEYOND_MOON", 7, PAYOUT_EPIC}, {"all", 3, SPEED_EPIC}},
         {BEYOND_EPIC_TROPHY});
    ItemInfo& aries =
        ItemInfo::RegisterMe({.type = "constellation_aries", .category = CategoryType::DISPATCH, .levels = {0, 5, 0}});

    EXPECT_EQ(star.PayoutMultiplier(), 2 * 4 * 5 * 9) << "common, rare, trophy and rank";
    EXPECT_EQ(star.CalAndReadIncomeMultiplier(), 4);
    EXPECT_EQ(star.CalEpicSpeedMultiplier(), 2 * 3);
    EXPECT_EQ(star.CalRareSpeedMultipler(), 1);
    aries.levels[2] = 1;
    EXPECT_EQ(star.CalRareSpeedMultipler(), 2);
    EXPECT_EQ(star.GetClock(), BigNumber(4) / (4 * 6 * 2));
    EXPECT_EQ(star.ProgressBarPaymentIncomeRate(1), Cry::MakeA(5 * 360 * 12)) << "twelve cycles a second";
}

TEST_F(ItemIncome, TrophiesWithCurvesFavourSomeBars) {
    ItemInfo& bar = Bar();
    bar.customSortOrder = 41.5;
    EXPECT_EQ(bar.CalcPayoutCurved({"", 2, PAYOUT_CURVE}), 3);
    EXPECT_EQ(bar.CalcPayoutScaled({"", 1, PAYOUT_SCALED}), 10);
    bar.customSortOrder = 0;
    bar.baseIncomeRate.a = 5e20;
    EXPECT_EQ(bar.CalcPayoutCurved({"", 2, PAYOUT_CURVE}), 1);
    EXPECT_NEAR(bar.CalcPayoutScaled({"", 1, PAYOUT_SCALED}), 6.5, 0.01);
}

TEST_F(ItemIncome, LevelsOfABarAreSpansOfWhatIsOwned) {
    struct Case {
        double owned;
        int level, scienceStart;
        double done, span;
    };
    ItemInfo& bar = Bar();
    bar.levels = {10, 25, 50};
    for (auto [owned, level, scienceStart, done, span] :
         {Case{0, 0, 0, 0, 10}, Case{12, 1, 1, 2, 15}, Case{25, 1, 2, 15, 15}, Case{30, 2, 2, 5, 25},
          Case{50, 2, 3, 25, 25}, Case{99, 2, 3, 25, 25}}) {
        SCOPED_TRACE(owned);
        bar.SetOwned(owned);
        EXPECT_EQ(bar.GetBarLevelIndex(), level);
        EXPECT_EQ(bar.GetScienceStartIndex(), scienceStart);
        EXPECT_EQ(bar.OwnedInRange(), done);
        EXPECT_EQ(bar.BarSpanRange(), span);
    }
}

TEST_F(ItemIncome, ListsOfItemsFollowTheRegistry) {
    ItemInfoMatcher managers(ItemInfoMatcher::MatchNodeType(NodeType::MANAGER));
    ItemInfo& card = Card("card", 0, {{"bar", 1, PAYOUT}, {"bar", 1, STANDARD}});
    EXPECT_EQ(managers.Matches(), std::vector{&card});
    ItemEffectMatcher strong([](const ItemInfo&, const Effect& effect) { return effect.production >= 1; });
    EXPECT_EQ(strong.Count(), 2u);
    EXPECT_EQ(strong.GetUniqueItems(), managers.Matches());
    EXPECT_EQ(ItemInfoCacher::GetEffectsOn("bar").size(), 2u);
    ItemInfo::Clean();
    EXPECT_TRUE(managers.IsStale());
    EXPECT_EQ(managers.Count(), 0u);
    EXPECT_TRUE(ItemInfoCacher::GetEffectsOn("bar").empty());
}
