/*
 * Checks the ways an item is opened without an ordinary purchase: by player level, by Beyond rank,
 * by finished missions, and as a badge or a payout. Each test registers a few small items, sets
 * the global bank and simulation as it needs, calls the unlock and then compares what is owned,
 * what was paid and which purchases were announced. Calling an unlock a second time matters as
 * much as the first, since a gift must not be given twice.
 */
#include <gtest/gtest.h>

#include "beyond/rules/DispatchReward.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/MissionUnlocks.h"
#include "support/FreshItems.h"

using namespace game;
using CategoryType::UPGRADE;
using enum SimulationOrigin;

namespace {

class ItemUnlocks : public testing::Test {
protected:
    ItemUnlocks() {
        // The handler writes to purchases. The connection is declared after that list, so it is
        // destroyed before it.
        bought = Calculator::OnItemBought.Connect([this](ItemInfo& item) { purchases.push_back(item.type); });
    }

    FreshItems items;
    std::vector<std::string> purchases;
    engine::ScopedConnection bought;
};

}   // namespace

TEST_F(ItemUnlocks, LevelsOpenNodesAndGiveTheFirst) {
    ItemInfo::RegisterMe({.type = "stat_ascend", .startOwned = 1});
    ItemInfo& level = ItemInfo::RegisterMe({.type = "stat_total_player_level", .startOwned = 4});
    ItemInfo& ancestor = ItemInfo::RegisterMe({.type = "ancestor"});
    ItemInfo& node = ItemInfo::RegisterMe(
        {.type = "node",
         .category = UPGRADE,
         .required = {{"stat_total_player_level", 5, ConnectionType::SPECIAL}, {"ancestor", 0, ConnectionType::NORM}},
         .baseCost = Cry::MakeA(100)});
    int refused = 0;
    engine::ScopedConnection fails = OnSimScoreUnlockFail.Connect([&] { ++refused; });
    EXPECT_FALSE(TrySimScoreUnlock(node));
    // The failure signal is raised when the level is too low. When the level is enough but the
    // ancestor is missing, the unlock fails without it, so the count stays at 1 below.
    EXPECT_EQ(refused, 1);
    level.SetOwned(5);
    EXPECT_FALSE(TrySimScoreUnlock(node)) << "something else is missing";
    EXPECT_EQ(refused, 1);
    ancestor.SetOwned(1);
    EXPECT_TRUE(TrySimScoreUnlock(node));
    EXPECT_FALSE(node.IsSimScoreLocked());
    EXPECT_EQ(node.owned(), 1);
    EXPECT_FALSE(TrySimScoreUnlock(node));
    // The gift is announced like a purchase, and just once although the unlock was tried again.
    EXPECT_EQ(purchases, std::vector<std::string>{"node"});

    // In a later run, at a lower level
    node.SetOwned(0);
    level.SetOwned(0);
    ItemInfo::InvalidateCaches();
    // The node costs 100 and none is owned, so 99 must be refused and 100 accepted. The level is
    // back at 0, below the 5 it asks for, and yet the node can be bought.
    Calculator::SetBank(Cry::MakeA(99));
    EXPECT_FALSE(Calculator::BuyItem(node)) << "only the first was a gift";
    Calculator::SetBank(Cry::MakeA(100));
    EXPECT_TRUE(Calculator::BuyItem(node)) << "it stays open";
}

TEST_F(ItemUnlocks, RanksNeverTakeAwayWhatIsOwned) {
    ItemInfo::RegisterMe({.type = "stat_beyond_rank", .startOwned = 9});
    ItemInfo& node = ItemInfo::RegisterMe(
        {.type = "node", .category = UPGRADE, .required = {{"stat_beyond_rank", 5}}, .startOwned = 500});
    EXPECT_TRUE(TryBeyondRankUnlock(node));
    // An unlock gives the first one, but must not set a larger number back to 1.
    EXPECT_EQ(node.owned(), 500);
}

TEST_F(ItemUnlocks, MissionsArePaidOnceAndInFull) {
    GameScene::SetSimulation(Beyond);
    ItemInfo& pluto = ItemInfo::RegisterMe({.type = "s_pluto"});
    ItemInfo& probes = ItemInfo::RegisterMe({.type = "probe", .startOwned = 3});
    using enum Mission::MissionType;
    // Two missions have a cost, 500 dark matter and 2 probes. The Collect mission belongs to the
    // same prize but takes nothing.
    game::Rank rank{.missions = {{Cost, "stat_dark_matter", 500}, {Cost, "probe", 2}, {Collect, "x", 1}}};
    for (Mission& mission : rank.missions) {
        mission.prizeType = Reward::Kind::Unlock;
        mission.prizeID = "s_pluto";
        mission.complete = true;
    }
    MissionController::Start({{rank}}).ResetRank();
    EXPECT_TRUE(IsReadyForMissionUnlock(pluto));
    // The fifth slot is the dark matter. At 499 the unlock fails and the 3 probes stay, so the
    // costs must be checked together before the first is taken.
    Calculator::SetBank(Cry(7, 0, 0, 0, 499, 0, 0, 0));
    EXPECT_FALSE(ProgBarUnlock(pluto)) << "one dark matter is missing";
    EXPECT_EQ(probes.owned(), 3);
    Calculator::SetBank(Cry(7, 0, 0, 0, 600, 0, 0, 0));
    EXPECT_TRUE(ProgBarUnlock(pluto));
    EXPECT_FALSE(ProgBarUnlock(pluto));
    // 600 - 500 leaves 100 and 3 - 2 leaves one probe. The 7 in the first slot isn't touched.
    EXPECT_EQ(Calculator::bank(), Cry(7, 0, 0, 0, 100, 0, 0, 0));
    EXPECT_EQ(std::tuple(probes.owned(), pluto.owned(), purchases.size()), std::tuple(1, 1, 1u));
}

TEST_F(ItemUnlocks, TellHowNearTheyAre) {
    GameScene::SetSimulation(Beyond);
    Calculator::SetBank(Cry::MakeE(250));
    ItemInfo& matter = ItemInfo::RegisterMe({.type = "stat_dark_matter"});
    ItemInfo& pluto = ItemInfo::RegisterMe({.type = "s_pluto"});
    pluto.currentLevelReached = 3;
    // 250 of 1000 is a quarter. Against a need of 100 the result stops at 1 and doesn't become
    // 2.5.
    EXPECT_EQ(GetUnlockCostProgress(matter, {"stat_dark_matter", 1000}), 0.25f);
    EXPECT_EQ(GetUnlockCostProgress(matter, {"stat_dark_matter", 100}), 1);
    EXPECT_EQ(GetUnlockRankProgress(pluto, {"s_pluto", 4}), 0.75f);
    // A rank is met when the level reached equals it: 3 isn't enough for 4, but is for 3.
    EXPECT_FALSE((Req{"s_pluto", 4}.IsRankMet()));
    EXPECT_TRUE((Req{"s_pluto", 3}.IsRankMet()));
}

TEST_F(ItemUnlocks, BadgesAndScienceAddUp) {
    ItemInfo& badge = ItemInfo::RegisterMe({.type = "badge"});
    UnlockBadge(badge);
    UnlockBadge(badge);
    // Two unlocks leave 3, so they don't simply count one each.
    EXPECT_EQ(badge.owned(), 3);

    ItemInfo& bar = ItemInfo::RegisterMe({.type = "bar", .tags = {MetaTag::BEYOND_SENTIENCE}});
    bar.dVar4 = 12;
    // The payout is handed over once. The second call returns zero and the bank keeps the 12 from
    // the first.
    EXPECT_EQ(GiveScincePayout(bar), Cry::MakeF(12.0));
    EXPECT_EQ(GiveScincePayout(bar), Cry::zero);
    EXPECT_EQ(Calculator::bank(), Cry::MakeF(12.0));
    bar.maxLevelReached = 1;
    bar.dVar4 = 2;
    EXPECT_TRUE(TakeRankUp(bar));
    EXPECT_FALSE(TakeRankUp(bar));
}

TEST_F(ItemUnlocks, MissionsToTheStarsBringWhatTheirSlotsSay) {
    auto rewards = [](ItemDefinition mission) {
        std::vector<std::pair<DispatchReward::RewardType, double>> result;
        for (auto& reward : GetDispatchRewards(ItemInfo(mission)))
            result.emplace_back(reward.rewardType, reward.amount.ToDouble());
        return result;
    };
    using enum DispatchReward::RewardType;
    using Rewards = decltype(rewards({}));
    // The cost of 100 comes back as stardust, and the 1 and the 2 of the income as a stone and
    // cards. An income of 3 without a cost brings nothing, and the historic tag turns the same
    // cost into one discount.
    Cry cost = Cry::MakeA(100), income(1, 0, 0, 0, 2, 0, 0, 0);
    EXPECT_EQ(rewards({.baseCost = cost, .baseIncomeRate = income}), (Rewards{{STARDUST, 100}, {STONE, 1}, {CARD, 2}}));
    EXPECT_EQ(rewards({.baseIncomeRate = Cry::MakeA(3)}), Rewards{});
    EXPECT_EQ(rewards({.tags = {MetaTag::BEYOND_HISTORIC}, .baseCost = cost}), (Rewards{{DISCOUNT, 1}}));
}
