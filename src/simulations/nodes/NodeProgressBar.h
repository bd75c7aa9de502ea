#pragma once

#include "simulations/nodes/SideNode.h"
#include "text/TextCache.h"
#include "ui/kit/HoldToBuy.h"

namespace game {

class BarStartBtn;
class TileFace;
class TileFigure;

// The node of a progress bar: a lens in a ring that fills with each cycle. The first tap selects the bar; the next ones
// collect what waits, or buy, and a finger that stays goes on buying. Tools press the node's parts by "start ", "more "
// or "details " and the id of its item.
class NodeProgressBar final : public SideNode, public engine::PointerUpHandler, public engine::PointerExitHandler {
public:
    NodeProgressBar() : SideNode(1.35f) {}

    bool TileClick(bool bGamepadTriggered = false, bool bSound = true) override;
    void RunBar();
    void OnGenerateButtonPressed();

    void OnBuySuccess() override;
    // The payout of a cycle rises from the node, if the player started that cycle by hand.
    void GivePayoutFromProgressBar();
    void ShowRankUp();

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::ALL_BUT_SELECT; }

    const NodeRing& Ring() const { return *bar; }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent&) override { buying.Release(); }
    void OnPointerExit(engine::PointerEvent&) override { buying.Release(); }
    void OnDisable() override { buying.Release(); }
    void OnFrame() override;

private:
    TileState StateOfItem() const override;
    void Build() override;
    void Show() override;
    void AddAmounts(std::vector<NodeLabels::Pill>& pills);
    void ShowCycle();
    void CollectAward();
    void BuyWhileHeld();
    engine::Vector2 ScreenPoint(float above = 0) const;

    TileFace* face = nullptr;
    TileFigure* figure = nullptr;   // null for bars that have no figure, and show their icon
    NodeRing *bar = nullptr, *superHolder = nullptr;
    NodeRing* barOwned = nullptr;   // in the Beyond, how far the bar is to its next level
    BarStartBtn* strBarBtn = nullptr;
    engine::Color startColor;
    bool didShowTitle = false;   // a name that the player has read stays, also when missions lock the bar again
    ReadableCryCache payoutCache, priceTextCache;

    HoldToBuy buying;
};

}   // namespace game
