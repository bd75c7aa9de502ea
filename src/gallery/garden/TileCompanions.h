#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Material;
class MeshRenderer;
class Renderer;
}   // namespace engine

namespace game {

class LifeTile;
class NodeBase;

// Swaps one set of objects and renderers for another once the player owns enough of its tile's item.
class ToggleGameObjectsWhenTileOwnsAmount final : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> showGameObjects, hideGameObjects;
    std::vector<engine::Ref<engine::Renderer>> showRends, hideRends;
    engine::Ref<LifeTile> lifeTile;   // null for the tile above this object
    int minOwned = 1;

    bool CheckCondition() const;
    void Sync();

    void OnEnable() override { Sync(); }
    void OnFixedStep() override { Sync(); }

private:
    std::optional<bool> lastCondition;
};

// Marks the place where the node of an item is to stand. The name of its object is the item's id.
class InstantiateTile final : public engine::Component {
public:
    NodeBase* Spawn() const;
};

// Stands beside a node, whose item it gives to the player at the start.
class StartNode final : public engine::Component {
public:
    std::string itemID = "d_dinosaur";

    void OnStart() override;
};

// Marks a part of a node's figure that appears only once the node's item is owned.
struct TreeNodeFX final : engine::Component {};

// The two looks of a node: without an item, and with one.
struct Null_Node_Toggle final : engine::Component {
    engine::Ref<engine::SceneObject> nullNodeHolder, activeNodeHolder;
};

// Gives meshes that were made with stand-ins their real materials, once.
class FixPlaceholderMaterials final : public engine::Component {
public:
    std::vector<std::shared_ptr<engine::Material>> matActual;
    std::vector<engine::Ref<engine::MeshRenderer>> targetRenderers;   // empty for all renderers below this object

    void PreprocessTile();

    void OnCreate() override { PreprocessTile(); }

private:
    bool bAppliedOnce = false;
};

}   // namespace game
