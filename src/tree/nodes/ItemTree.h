#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "items/ItemInfo.h"
#include "tree/nodes/TileState.h"

namespace game {

class NodeBase;

// The nodes of a tree view. Nodes that are far off the screen rest. The tree also knows which node to show the player
// next.
class ItemTree final : public engine::Component {
public:
    void AddTile(NodeBase& tile);

    // The part of the tree that the player sees.
    struct Sight {
        engine::Rect area;
        float pixelsPerUnit;
    };
    inline static Sight sight{{}, 1};

    // The tile to show the player next: one that is still to be bought, a generator first; else one that is bought.
    // Repeated calls go through all tiles that are to be bought. May be null.
    NodeBase* GetNextTile();
    const NodeBase* NearestOpenTile(engine::Vector2 place) const;   // the nearest tile with a price; may be null
    // The nearest place from which something known is in sight: within an ellipse of this reach.
    engine::Vector2 KeepInSight(engine::Vector2 place, engine::Vector2 reach) const;
    // Whether the player sees this place, with a little room to the edge.
    static bool IsObjectOnScreen(const engine::SceneObject& object);
    // How much of a tile the player can make out from where the camera is.
    static TileDetail SeenDetail();

    std::vector<NodeBase*> WhatNeeds(const ItemInfo& item) const;

    // Lets the player pan to this place, too, where something stands that is no tile.
    void AddSight(engine::Vector2 place);
    // The rectangle around everything of which the player has heard.
    const engine::Rect& KnownArea() const { return known; }

    void HideTilesNotInView();

    // For the frame counters: tiles in sight, those that came or went as the camera last moved, and how many frames and
    // refreshes tiles have worked on since the counters set both to 0.
    struct Work {
        size_t visible, changed, frames, refreshes;
    };
    inline static Work work{};

    void OnCreate() override;
    void OnAfterFrame() override { HideTilesNotInView(); }
    void OnDisable() override { seen = {}; }   // the player sees another tree meanwhile

    // --- Called by nobody today

    std::string DebugGetStats() const;

private:
    std::vector<engine::Vector2> sights;
    void RefreshAfter(const ItemInfo& item, int steps);
    std::unordered_map<const NodeBase*, Landmark> Landmarks(float pixel);

    std::vector<engine::Ref<NodeBase>> tiles;
    std::vector<engine::Ref<NodeBase>> openTiles;           // the tiles that GetNextTile has yet to go through
    std::unordered_map<std::string, float> widthsOfNames;   // the widths of landmarks' names
    // For each item, the nodes that need it.
    std::unordered_map<const ItemInfo*, std::vector<engine::Ref<NodeBase>>> grownFrom;
    engine::Rect known;
    engine::Rect seen;   // what the player saw when tiles were last hidden; empty if they must be looked at anew
};

}   // namespace game
