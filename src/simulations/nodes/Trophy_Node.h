#pragma once

#include "simulations/nodes/SideNode.h"
#include "text/TextCache.h"

namespace game {

class TileFace;
class TileFigure;

// The node of an item that is bought once, in a simulation other than the main one. If a store still has to sell
// something that the item needs, a tap leads to the store.
class Trophy_Node final : public SideNode {
public:
    static constexpr int ExtinctionArtifactPreviewRank = 5;   // the rank from which the volcano is seen

    enum class NodeState { GLITCHED, UNLOCKABLE, UNLOCKED };
    NodeState nodeState() const;

    Trophy_Node() : SideNode(0.85f) {}

    bool TileClick(bool bGamepadTriggered = false, bool bSound = true) override;
    void OnBuySuccess() override;
    bool IsNodeEnabled() const override { return TakesTaps(); }

private:
    void Build() override;
    void Show() override;
    TileState StateOfItem() const override;
    bool TakesTaps() const override { return state != TileState::Hidden; }

    TileFace* face = nullptr;
    TileFigure* figure = nullptr;   // other trophies are marbles
    ReadableCryCache price;
};

}   // namespace game
