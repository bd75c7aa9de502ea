// Does each tile keep its word? It shines just when a press brings something, and what was bought is heard and seen.

#include "chamber/singularity/SingularityNode.h"
#include "core/GameController.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioTrace.h"
#include "support/AllWorlds.h"
#include "support/Goods.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileFace.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

class Tiles : public AllWorlds {
protected:
    ~Tiles() override { AudioTrace::Recording = false; }

    static TileFace* FaceOf(const NodeBase& tile) { return tile.object().GetInChildren<TileFace>(Inactive::Include); }
    static std::vector<NodeBase*> All() {
        std::vector<NodeBase*> tiles;
        for (auto& [id, item] : ItemInfo::items())
            if (NodeBase* tile = item->lifeTile.Get(); tile && FaceOf(*tile) && !dynamic_cast<Singularity_Node*>(tile))
                tiles.push_back(tile);   // the singularity is a door
        return tiles;
    }
    // Presses the tile at each level, without money and with it.
    void TryAllMeans(NodeBase& tile);
    void ExpectToBeHeardOnce(const ItemInfo& item);

    std::vector<std::pair<const ItemInfo*, Ref<LineRenderer>>> sparks;   // and where they should go
    int purchases = 0;
};

void Tiles::ExpectToBeHeardOnce(const ItemInfo& item) {
    std::map<std::string, int> heard;
    for (size_t i = 0; i < AudioTrace::Count(); ++i) {
        const std::string& clip = AudioTrace::Get(i).clipName;
        ++heard[clip.substr(0, clip.find('.'))];   // "buy.2" is another take of "buy"
    }
    EXPECT_FALSE(heard.empty()) << item.type << " is bought in silence";
    for (const auto& [clip, times] : heard)
        EXPECT_EQ(times, 1) << clip << " is heard so often when " << item.type << " is bought";
}

void Tiles::TryAllMeans(NodeBase& tile) {
    ItemInfo& item = *tile.itemInfo;
    const auto& things = tile.object().Parent()->Children();
    bool isFirst = true;
    for (int level : {0, 300}) {
        "stat_total_player_level"_item->SetOwned(level);
        for (double bank : {0.0, 1e300}) {
            item.SetOwned(0);
            item.OnResetInstanceCaches();
            Calculator::SetBank({bank, bank, 0, bank, bank, bank, bank, bank});
            SelectItem(item);
            tile.Refresh();
            AudioTrace::Clear();
            size_t before = things.size();
            bool shines = FaceOf(tile)->GetContent().canPay;
            tile.TryTriggerItem(Trigger::PRIMARY, false);
            bool hasBought = item.OwnsAnyAmountOf();
            EXPECT_EQ(shines, hasBought) << item.type << " at level " << level << " with a bank of " << bank;
            if (!hasBought) continue;
            ExpectToBeHeardOnce(item);
            if (!std::exchange(isFirst, false)) continue;   // the next one comes too soon to be celebrated, too
            ++purchases;
            EXPECT_GT(things.size(), before) << item.type << " sends out no light";
            for (size_t i = before; i < things.size(); ++i)
                if (things[i]->name == "spark") sparks.emplace_back(&item, things[i]->Get<LineRenderer>());
        }
    }
    UIBasePanel::CloseAllPanels();
}

}   // namespace

TEST_F(Tiles, ShineJustWhenAPressBringsSomething) {
    for (const char* scene : {"main", "EventGame"}) {
        SCOPED_TRACE(scene);
        if (scene == std::string_view("EventGame")) Enter({SimulationOrigin::Event, "tea"});
        Open(scene);
        GameController::LoadView(GameViewID::TREE);
        ReachAll();
        AudioTrace::Recording = true;
        for (NodeBase* tile : All()) {
            MeetNeeds(*tile->itemInfo);
            TryAllMeans(*tile);
        }
        Frame(0.3);
        for (const auto& [item, spark] : std::exchange(sparks, {})) {
            std::span<const LinePoint> tail = spark->Points();
            EXPECT_LT(glm::distance(tail.back().position, item->position),
                      glm::distance(tail.front().position, item->position))
                << "light runs away from " << item->type;
        }
    }
    EXPECT_GT(purchases, 0);
}

}   // namespace game
