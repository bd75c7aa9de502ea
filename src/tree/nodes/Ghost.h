#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"
#include "ui/navigation/IUINode.h"

namespace game {

// Stands in the tree for something that the player can't reach yet. A tap tells what the player needs for it.
class Ghost : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    void Click() { TileClick(); }
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return object().IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;

protected:
    virtual void TileClick() = 0;
    // Shows a card that belongs to no item.
    static void ShowAnomaly(const std::string& title, const std::string& description, const std::string& explanation);
};

}   // namespace game
