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

    // The tile to show the player next: one that is still to be bought, a generator first; else one that is bought.
    // Asked again and again, it goes through all that are to be bought. May be none.
    NodeBase* GetNextTile();
    const NodeBase* NearestOpenTile(engine::Vector2 place) const;   // of those that have a price; may be none
    // The nearest place from which something known is in sight: within an ellipse of this reach.
    engine::Vector2 KeepInSight(engine::Vector2 place, engine::Vector2 reach) const;
    // Whether the player sees this place, with a little room to the edge.
    static bool IsObjectOnScreen(const engine::SceneObject& object);
    // What the camera is near enough for.
    static TileDetail SeenDetail();

    std::vector<NodeBase*> WhatNeeds(const ItemInfo& item) const;

    // Something stands here that is no tile: the player may pan to it, and stay.
    void AddSight(engine::Vector2 place);
    // Around everything that the player has heard of.
    const engine::Rect& KnownArea() const { return known; }

    void HideTilesNotInView();

    // For the frame counters, which take the last two: tiles in sight, and the turns and looks that tiles have had.
    struct Work {
        size_t visible, frames, refreshes;
    };
    inline static Work work{};

    void OnCreate() override;
    void OnAfterFrame() override { HideTilesNotInView(); }

private:
    std::vector<engine::Vector2> sights;
    void RefreshAfter(const ItemInfo& item, int steps);
    std::unordered_map<const NodeBase*, Landmark> Landmarks(float pixel);

    std::vector<engine::Ref<NodeBase>> tiles;
    std::vector<engine::Ref<NodeBase>> openTiles;           // that GetNextTile has yet to go through
    std::unordered_map<std::string, float> widthsOfNames;   // of landmarks
    std::unordered_map<const ItemInfo*, std::vector<engine::Ref<NodeBase>>> grownFrom;   // what needs an item
    engine::Rect known;
    engine::Rect seen;   // when tiles were hidden last
};

}   // namespace game
