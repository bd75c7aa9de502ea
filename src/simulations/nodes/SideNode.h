#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/NodeLabels.h"

namespace engine {
class CircleCollider;
}

namespace game {

class BtnTile;
class BuyBtnView;
class NodeZoomButton;

// The base of the nodes in the dinosaurs, the Beyond and the events: they grow in when their item is unlocked, yield to
// a finger, and look at their item ten times a second.
class SideNode : public NodeBase, public engine::PointerDownHandler, public engine::PointerClickHandler {
public:
    void Init(ItemInfo& item) override;

    // Does what a tap does. True if the tap bought something.
    virtual bool TileClick(bool bGamepadTriggered = false, bool bSound = true) = 0;

    void Refresh() final;
    void SetDetail(TileDetail seen, const Landmark&) override;
    void OnAutoBuySuccess() override { OnBuySuccess(); }
    void OnNanoBuySuccess() override { OnBuySuccess(); }
    void TriggerSonarParticleEffect() override;
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return IsOpen(state); }
    bool IsThere() const override { return StateOfItem() != TileState::Hidden; }

    const NodeLabels& Labels() const { return *labels; }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnEnable() override { Refresh(); }
    void OnFixedStep() override;
    void OnFrame() override;

protected:
    explicit SideNode(float radius) : radius(radius) {}

    virtual void Build() = 0;   // adds the node's parts to `body`
    virtual void Show() = 0;
    virtual TileState StateOfItem() const;
    virtual bool TakesTaps() const { return IsOpen(state); }
    // Whether the node drifts, as things do that the player has yet to take.
    virtual bool IsAdrift() const { return !IsOwned(state); }
    // Whether the node yields to a finger.
    virtual bool Yields() const { return true; }
    // False if the player has just missed a button of the HUD, and hit the node by accident.
    static bool IsMeant(const engine::PointerEvent& event);

    // Shows the buttons "buy" and "look closer" beside the node while it is selected.
    void ShowButtons(bool canBuy, bool canAfford, bool hasDetails);
    bool HasWords() const { return IsOpen(state) && detail == TileDetail::Words; }

    const float radius;
    TileState state = TileState::Hidden;
    TileDetail detail = TileDetail::Words;
    engine::SceneObject* body = nullptr;
    NodeLabels* labels = nullptr;
    BtnTile* btnTile = nullptr;
    BuyBtnView* buyBtn = nullptr;

private:
    Way WayHere() const override;
    void AddButtons();
    void ShowNanobotFill();

    NodeZoomButton* viewCardButton = nullptr;
    NodeRing* nanobotBuyProgress = nullptr;
    engine::CircleCollider* hitbox = nullptr;
    engine::Tween growing;
    float untilRefresh = 0;
};

}   // namespace game
