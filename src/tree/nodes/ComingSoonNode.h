#pragma once

#include "engine/canvas/Pointers.h"
#include "ui/navigation/IUINode.h"

namespace game {

// Stands in the tree for something that isn't in the game yet. A tap tells the player that it will come.
class ComingSoonNode final : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    bool interactable = true;

    void Click();

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnCreate() override;
};

}   // namespace game
