/*
 * Fills the two trees with a tile for each fitting item, spread over several frames so that the
 * game doesn't stall. Items of the kind ASCENSION go to the second tree and the rest to the first;
 * a tree that is null gets none.
 */
#include "tree/TreeBuilder.h"

#include "engine/base/Log.h"
#include "tree/ItemTree.h"
#include "tree/LifeTile.h"

using namespace engine;

namespace game {

namespace {

bool IsTile(const ItemInfo& item) {
    using enum CategoryType;
    bool isKind = item.category == UPGRADE || item.category == RESEARCH || item.category == UPGRADE_TECH ||
                  item.category == RESEARCH_TECH || item.category == TROPHY || item.category == ASCENSION;
    return item.nodeType == NodeType::BASE && isKind;
}

}   // namespace

void TreeBuilder::InitBuildFromTree(ItemTree* evolution, ItemTree* realityEngine) {
    StartRoutine(SlowTreeLoad(evolution, realityEngine));
}

Routine TreeBuilder::SlowTreeLoad(Ref<ItemTree> evolution, Ref<ItemTree> realityEngine) {
    using Clock = std::chrono::steady_clock;
    auto start = Clock::now();
    // The routine sleeps between frames, so it walks over its own list of references and not over
    // the map, which could change meanwhile. A reference that has become empty is skipped.
    std::vector<Ref<ItemInfo>> items;
    for (auto& [id, item] : ItemInfo::items()) items.push_back(item);
    for (const Ref<ItemInfo>& item : items) {
        const Ref<ItemTree>& tree = item && item->category == CategoryType::ASCENSION ? realityEngine : evolution;
        if (!item || !tree || !IsTile(*item)) continue;
        // One that can't be placed must not keep the game from starting.
        try {
            Place(*item, *tree);
        } catch (const std::exception& error) {
            LogError("The tree lacks {}: {}", item->type, error.what());
        }
        if (std::chrono::duration<double>(Clock::now() - start).count() < BUDGET) continue;
        co_await NextFrame();
        start = Clock::now();
    }
    // Set before the event, so that a listener who asks finds the work done.
    isDone = true;
    OnNodeFinishSpawn.Raise();
}

void TreeBuilder::Place(ItemInfo& item, ItemTree& tree) {
    SceneObject& object = tree.object().AddChild("life_" + item.type);
    object.SetPosition(item.position);
    LifeTile& tile = object.Add<LifeTile>();
    // Init has to precede AddTile, which reads the requirements through the tile's itemInfo.
    tile.Init(item);
    tree.AddTile(tile);
}

}   // namespace game
