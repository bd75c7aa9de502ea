#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"
#include "tree/nodes/TileState.h"

namespace game {

class NodeBase;

// The nodes of a tree view. Those that are far off the screen rest, and it knows what the player should see first.
class ItemTree final : public engine::Component {
public:
    void AddTile(NodeBase& tile);

    // The middle of the picture of this size that shows the most of what the player wants to see: what can be had now,
    // then what lives, then what is to come. Something lies over parts of the picture; they are given from its middle.
    engine::Vector2 BestPicture(engine::Vector2 size, std::span<const engine::Rect> covered = {}) const;
    // The nearest place from which something known is in sight: within an ellipse of this reach.
    engine::Vector2 KeepInSight(engine::Vector2 place, engine::Vector2 reach) const;
    // Whether the player sees this place, with a little room to the edge.
    static bool IsObjectOnScreen(const engine::SceneObject& object);
    // What the camera is near enough for.
    static TileDetail SeenDetail();

    std::vector<NodeBase*> WhatNeeds(const ItemInfo& item) const;

    // Around everything that the player has heard of.
    const engine::Rect& KnownArea() const { return known; }

    void HideTilesNotInView();

    void OnCreate() override;
    void OnAfterFrame() override { HideTilesNotInView(); }

private:
    void RefreshAfter(const ItemInfo& item, int steps);

    std::vector<engine::Ref<NodeBase>> tiles;
    std::unordered_map<const ItemInfo*, std::vector<engine::Ref<NodeBase>>> grownFrom;   // what needs an item
    engine::Rect known;
    engine::Rect seen;   // when tiles were hidden last
};

}   // namespace game
