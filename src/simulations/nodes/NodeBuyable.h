#pragma once

#include "simulations/nodes/SideNode.h"

namespace game {

// The node of a card: its picture in the frame of its rarity, its level, and the copies towards the next level. The
// first tap selects the card, the next one raises its level.
class NodeBuyable final : public SideNode {
public:
    NodeBuyable() : SideNode(0.72f) {}

    bool TileClick(bool bGamepadTriggered = false, bool bSound = true) override;
    bool IsBarFilledUp() const;
    void UpgradeEffect();
    void OnBuySuccess() override { UpgradeEffect(); }

private:
    struct Face {
        TileState state = TileState::Hidden;
        bool isFound = false, isKnown = false, isSelected = false, canRaise = false;
        float fill = 0;
        bool operator==(const Face&) const = default;
    };

    void Build() override;
    void Show() override;
    TileState StateOfItem() const override;
    bool IsAdrift() const override { return IsBarFilledUp() || SideNode::IsAdrift(); }
    bool Yields() const override { return IsBarFilledUp(); }
    void Draw();
    void AddWords(std::vector<NodeLabels::Pill>& pills) const;
    std::string Title() const;

    engine::ShapeRenderer* card = nullptr;
    Face shown;
};

}   // namespace game
