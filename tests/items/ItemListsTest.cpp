#include <gtest/gtest.h>

#include "economy/PurchaseOrder.h"
#include "items/ItemCards.h"
#include "items/ItemSearches.h"
#include "items/ItemSorting.h"
#include "support/FreshItems.h"
#include "tree/nodes/NodeBase.h"

using namespace game;
using CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::ASCENSION, CategoryType::STAT,
    CategoryType::STORY_EVENT, CategoryType::GLITCH;
using enum SimulationOrigin;

namespace {

struct Node final : NodeBase {
    Way WayHere() const override { return Way::Open; }
};

class ItemLists : public testing::Test {
protected:
    FreshItems items;
    engine::Scene& tree = engine::world().Create("tree");

    ItemInfo& Tile(std::string id, double owned, Cry cost, std::vector<Req> required = {}) {
        ItemInfo& item = ItemInfo::RegisterMe({.type = std::move(id),
                                               .category = UPGRADE,
                                               .nodeType = NodeType::BASE,
                                               .required = std::move(required),
                                               .startOwned = owned,
                                               .baseCost = cost});
        item.lifeTile = tree.Add("node").Add<Node>();
        return item;
    }
};

Req Drawn(std::string id, double need = 0) { return {std::move(id), need, ConnectionType::NORM}; }

}   // namespace

TEST_F(ItemLists, SortResearchByGatesAndThenBySize) {
    ItemInfo::RegisterMe({.type = "stat_total_player_level", .startOwned = 5});
    struct Case {
        ItemDefinition item;
        double key;
    };
    std::vector<Req> level5 = {Drawn("stat_total_player_level", 5)}, level9 = {Drawn("stat_total_player_level", 9)};
    for (auto& [item, key] : {
             Case{{.category = STORY_EVENT}, -10000},
             Case{{.category = GLITCH, .required = level5}, -9000},
             Case{{.category = RESEARCH, .required = level5}, -5995},
             Case{{.category = RESEARCH, .baseCost = Cry::MakeB(5e6)}, 605},
             Case{{.category = RESEARCH, .baseCost = Cry::MakeA(3.2e15)}, 1001503},
             Case{{.category = GLITCH, .required = level9}, 1e7},
             Case{{.category = RESEARCH, .required = level9}, 40000009},
         }) {
        EXPECT_EQ(GetSimScoreSort(ItemInfo(item)), key);
    }
}

TEST_F(ItemLists, SortCardsThatAreReadyFirst) {
    ItemInfo card(
        {.effects = {{"", 0, EffectMetaType::SPEED_EPIC}, {"", 0, EffectMetaType::CLICK_RARE}}, .startOwned = 3});
    card.progress = 10;
    EXPECT_EQ(GetRankUpSort(card), 3);
    card.progress = 9;
    EXPECT_EQ(GetRankUpSort(card), 10003);
    EXPECT_EQ(GetTotalCards(card), 1 + 2 + 5 + 9);
    EXPECT_EQ(GetDefaultSort(card), 2000);
}

TEST_F(ItemLists, ValueFollowsWhatThePlayerIsAboutToBuy) {
    using enum PurchaseOrder;
    struct Case {
        PurchaseOrder order;
        double owned, inBank, count;
    };
    for (auto [order, owned, inBank, count] :
         {Case{Ten, 0, 0, 10}, {Most, 0, 6, 6}, {Next, 23, 15, 7}, {Next, 23, 5, 7}, {Next, 30, 0, 10}}) {
        SCOPED_TRACE(fmt::format("order {}, {} owned", int(order), owned));
        Calculator::SetPurchaseOrder(order);
        Calculator::SetBank(Cry::MakeA(inBank));
        ItemInfo generator({.category = UPGRADE,
                            .startOwned = owned,
                            .baseCost = Cry::MakeA(1),
                            .baseIncomeRate = Cry::MakeA(2),
                            .multiplier = 1});
        EXPECT_EQ(GetValueSort(generator), count * 2);
    }
    Calculator::SetPurchaseOrder(PurchaseOrder::One);
    EXPECT_GT(GetValueSort(ItemInfo({.category = GLITCH})), 1e300);
}

TEST_F(ItemLists, LeadToTheCheapestMissingAncestor) {
    Tile("soup", 1, {});
    ItemInfo& dear = Tile("dear", 0, Cry::MakeA(500), {Drawn("soup")});
    ItemInfo& cheap = Tile("cheap", 0, Cry::MakeA(100), {Drawn("soup")});
    cheap.nodeType = NodeType::PROGRESS_BAR;   // as in some events
    Tile("closed", 0, Cry::MakeA(1), {Drawn("dear")});
    Tile("without a node", 0, {}).lifeTile = nullptr;
    ItemInfo& fish =
        Tile("fish", 0, {}, {Drawn("soup"), Drawn("without a node"), Drawn("closed"), Drawn("dear"), Drawn("cheap")});

    EXPECT_EQ(FindClosestUnownedReq(fish), (std::vector{&fish, &cheap}));
    cheap.SetOwned(1);
    EXPECT_EQ(FindClosestUnownedReq(fish), (std::vector{&fish, &dear}));
    EXPECT_EQ(FindLeastExpensiveNode()->type, "closed");
    EXPECT_TRUE(SearchForReqUnlockedTypeUpgrade(fish, 1));
    EXPECT_EQ(GetFirstUnlockedBFS(fish, 0), nullptr);
    EXPECT_EQ(GetFirstUnlockedBFS(fish, 1)->type, "soup");
}

TEST_F(ItemLists, AnnounceOnlyWhatCanBeReached) {
    ItemInfo& module =
        ItemInfo::RegisterMe({.type = "a_module", .category = ASCENSION, .required = {Drawn("stat_gate")}});
    ItemInfo& gate = ItemInfo::RegisterMe({.type = "stat_gate", .category = STAT});
    ItemInfo& item = Tile("item", 0, {}, {Drawn("a_module")});
    EXPECT_FALSE(ShouldShowPreviewMarker(item)) << "its module is closed";
    gate.SetOwned(1);
    EXPECT_TRUE(ShouldShowPreviewMarker(item));
    EXPECT_FALSE(module.locked());
    EXPECT_TRUE(ShouldShowPreviewMarker(Tile("at the last level", 0, {}, {Drawn("primary_lock_level", 6)})));
    EXPECT_FALSE(ShouldShowPreviewMarker(Tile("beyond it", 0, {}, {Drawn("primary_lock_level", 7)})));
}

TEST_F(ItemLists, ReportOwnedItemsThatAreLocked) {
    Tile("soup", 1, {});
    Tile("fish", 1, {}, {Drawn("soup", 2), Drawn("missing")});
    GameScene::SetSimulation(Event);   // the main simulation doesn't lock what is owned
    EXPECT_EQ(Debug_GatherAllOwnedButLockedReqs(Invalid),
              "#GatherAllOwnedButLockedReqs(Invalid):\n\tlocked fish owned=1\n\t\tneed more soup x2 owned=1\n"
              "\t\t<no item>: missing, need 0, type NORM\n\n");
}
