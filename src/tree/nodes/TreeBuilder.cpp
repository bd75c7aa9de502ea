#include "tree/nodes/TreeBuilder.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "items/ItemInfo.h"
#include "items/ItemTiles.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

void TreeBuilder::InitBuildFromTree(ItemTree* evolution, ItemTree* realityEngine) {
    StartRoutine(SlowTreeLoad(evolution, realityEngine));
}

Routine TreeBuilder::SlowTreeLoad(Ref<ItemTree> evolution, Ref<ItemTree> realityEngine) {
    double start = clocks().WorkTime();
    std::vector<Ref<ItemInfo>> items;
    for (auto& [id, item] : ItemInfo::items()) items.push_back(item);
    std::vector<std::string> without;
    for (const Ref<ItemInfo>& item : items) {
        const Ref<ItemTree>& tree = item && item->category == CategoryType::ASCENSION ? realityEngine : evolution;
        if (!item || !tree) continue;
        if (!HasTile(*item)) {
            if (item->nodeType == NodeType::BASE && item->position != Vector3(0)) without.push_back(item->type);
            continue;
        }
        // One that can't be placed must not keep the game from starting.
        try {
            Place(*item, *tree);
        } catch (const std::exception& error) {
            LogError("The tree lacks {}: {}", item->type, error.what());
        }
        if (clocks().WorkTime() - start < BUDGET) continue;
        co_await NextFrame();
        start = clocks().WorkTime();
    }
    if (!without.empty()) LogInfo("These items have a place in the tree, but no node: {}", fmt::join(without, ", "));
    isDone = true;
    OnNodeFinishSpawn.Raise();
}

void TreeBuilder::Place(ItemInfo& item, ItemTree& tree) {
    SceneObject& object = tree.object().AddChild("life_" + item.type);
    object.SetPosition(item.position);
    LifeTile& tile = object.Add<LifeTile>();
    tile.Init(item);
    tree.AddTile(tile);
}

}   // namespace game
