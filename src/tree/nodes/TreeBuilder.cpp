#include "tree/nodes/TreeBuilder.h"

#include "chamber/singularity/SingularityNode.h"
#include "core/BySimulation.h"
#include "core/GameScene.h"
#include "core/TreeLoadingProfile.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "items/ItemInfo.h"
#include "items/ItemTiles.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

using Profile = TreeLoadingProfile;

void TreeBuilder::InitBuildFromTree(ItemTree* evolution, ItemTree* realityEngine) {
    StartRoutine(SlowTreeLoad(evolution, realityEngine));
}

// The template for items that have nodes in the other simulations only; null for the rest.
static const char* SideNodeFor(const ItemInfo& item) {
    constexpr BySimulation<const char*> BAR{
        .dinosaurs = "nodes/NodeProgBarGen", .beyond = "nodes/NodeProgBarGenBeyond", .event = "nodes/NodeProgBarGen"};
    constexpr BySimulation<const char*> TROPHY{
        .dinosaurs = "nodes/TrophyNode", .beyond = "nodes/TrophyNode", .event = "nodes/LteTrophyNode"};
    if (GameScene::IsMainSim() || item.origin != GameScene::Simulation()) return nullptr;
    if (item.nodeType == NodeType::MANAGER) return "nodes/NodeManager";
    if (item.nodeType == NodeType::PROGRESS_BAR) return *BAR;
    if (item.category == CategoryType::DISPATCH && item.ContainsMetaTag(MetaTag::BEYOND_HISTORIC))
        return "nodes/DispatchNode";
    if (item.category != CategoryType::TROPHY || !HasTile(item)) return nullptr;
    return *TROPHY;
}

Routine TreeBuilder::SlowTreeLoad(Ref<ItemTree> evolution, Ref<ItemTree> realityEngine) {
    Profile::Reset(scene().Name());
    Profile::BeginBuild();
    double start = clocks().WorkTime();
    std::vector<Ref<ItemInfo>> items;
    for (auto& [id, item] : ItemInfo::items()) items.push_back(item);
    std::vector<std::string> without;
    for (const Ref<ItemInfo>& item : items) {
        const Ref<ItemTree>& tree = item && item->category == CategoryType::ASCENSION ? realityEngine : evolution;
        if (!item || !tree) continue;
        if (!HasTile(*item) && !SideNodeFor(*item)) {
            if (item->nodeType == NodeType::BASE && item->position != Vector3(0)) without.push_back(item->type);
            continue;
        }
        // An item that can't be placed must not keep the game from starting.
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
    Profile::EndBuild();
}

static const char* PrefixOf(const ItemInfo& item) {
    return item.category == CategoryType::ASCENSION     ? "ascension_"
           : item.category == CategoryType::STORY_EVENT ? "storyEvent_"
                                                        : "life_";
}

// Each glitch has the template for its need: a level, a rank, or a price.
NodeBase& TreeBuilder::AddNode(const ItemInfo& item, SceneObject& tree) {
    auto make = [&tree](const std::string& path) -> SceneObject& {
        return Profile::Measure(Profile::PrefabLoad, path, [&] { return Template::Find(path); }).Make(tree);
    };
    if (const char* made = Singularity_Node::StandsFor(item) ? Singularity_Node::TEMPLATE : SideNodeFor(item)) {
        SceneObject& node = make(made);
        bool isBar = item.nodeType == NodeType::PROGRESS_BAR, isCard = item.nodeType == NodeType::MANAGER;
        node.name = (isBar ? "prog_" : isCard ? "manager_" : "node_") + item.type;
        return *node.Get<NodeBase>();
    }
    if (item.category != CategoryType::GLITCH) return tree.AddChild(PrefixOf(item) + item.type).Add<LifeTile>();
    const char* kind = item.HasDinoRankRequirement()     ? "Dino"
                       : item.HasBeyondRankRequirement() ? "Beyond"
                       : item.HasSimLevelReq()           ? ""
                                                         : "Tetra";
    SceneObject& node = make(fmt::format("nodes/glitchNode{}", kind));
    node.name = "glitch_" + item.type;
    return *node.Get<NodeBase>();
}

void TreeBuilder::Place(ItemInfo& item, ItemTree& tree) {
    Profile::Scope whole(Profile::Node, item.type);
    NodeBase& tile =
        *Profile::Measure(Profile::NodeInstantiate, item.type, [&] { return &AddNode(item, tree.object()); });
    tile.object().SetPosition(item.position);
    Profile::Measure(Profile::TileInit, item.type, [&] { tile.Init(item); });
    tree.AddTile(tile);
}

}   // namespace game
