#pragma once

#include "engine/canvas/Pointers.h"
#include "items/ItemInfo.h"
#include "ui/navigation/IUINode.h"

namespace game {

class TileFace;

// A node in a tree that leads to another simulation. The first tap selects it, the next one takes the player there.
class NodeClicker final : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    enum class NodeType : int { PRIMARY_SIM, MEZISOIC_VALLEY, THE_BEYOND, EXPLORATION };
    NodeType type = NodeType::PRIMARY_SIM;

    void DoClick();
    bool IsOpen() const;   // false for the way to the events while there are none

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    void Refresh();

    engine::Ref<ItemInfo> info;
    TileFace* face = nullptr;
    bool isNear = true;   // near enough for its name to be read
    double delta = 0;     // seconds since the last tap; 0 while the node isn't selected
};

}   // namespace game
