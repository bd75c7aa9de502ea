#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/Ref.h"
#include "ui/navigation/rules/TreeGraph.h"

namespace game {
class GameView;
class ItemInfo;
}   // namespace game

namespace Tarn::Quill::Gamepad {

// The controller's selection in the tree that is shown. It is the same as the mouse's: the item whose card is open.
class TreeNavModule {
public:
    static bool IsTreeTypeView(const game::GameView* view);
    // Goes to the tree of the place that the player is in: the engine's, or the simulation's.
    static void ForceTreeView();

    // The items that have a node in a view, and the graph of those nodes in the same order.
    struct Index {
        std::vector<game::ItemInfo*> items;
        TreeGraph graph;
    };
    static Index IndexOf(const game::GameView& view);

    // Called in each frame in which a tree is shown. RefreshModule follows what others select, and finds a node if none
    // is. The side panel, while it is open, may show the card of something that has no node.
    void RefreshModule(game::GameView& view, bool isSidePanelOpen);
    static void TreeZoomModule(game::GameView& view);
    void Tree_PerformInput(game::GameView& view);

    void SetActive(game::ItemInfo& item);   // in the view that is shown; the camera goes there
    game::ItemInfo* GetActive() const { return active.Get(); }

    // For developers: the log tells which neighbours each move of the stick weighed, and how the selection moves.
    inline static engine::Lasting<bool> debug_treeNavSearch = false, debug_treeNavGeneral = false;

private:
    engine::Ref<game::ItemInfo> active;
    double cooldown = 0;   // time until a stick that is held moves again
};

}   // namespace Tarn::Quill::Gamepad
