#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "items/ItemDefinition.h"

namespace game {

class ItemInfo;
class ItemTree;
class NodeBase;

// Puts a node into the scene for each item of a tree, a few in each frame, so that the screen goes on moving meanwhile.
class TreeBuilder final : public engine::Component {
public:
    static constexpr double BUDGET = 0.012;   // how much of a frame building may take, in seconds

    engine::Event<> OnNodeFinishSpawn;   // raised when all nodes are there
    bool IsDone() const { return isDone; }

    // Each item goes to the tree of its view; an item without a tree has no node.
    void InitBuildFromTree(ItemTree* evolution, ItemTree* realityEngine);
    // Adds the kind of node that the item needs.
    static NodeBase& AddNode(const ItemInfo& item, engine::SceneObject& tree);

private:
    engine::Routine SlowTreeLoad(engine::Ref<ItemTree> evolution, engine::Ref<ItemTree> realityEngine);
    static void Place(ItemInfo& item, ItemTree& tree);

    bool isDone = false;
};

}   // namespace game
