#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"

namespace game {

class ItemInfo;
class NodeBase;

// The small lens on a node that leads to a panel about its item.
class NodeZoomButton final : public engine::Component, public engine::PointerClickHandler {
public:
    // Sets the item. In the main simulation, the lens shows on the selected generator once the player has rebooted.
    // Other callers pass no node, and show and hide it themselves.
    void Refresh(ItemInfo& newInfo, const NodeBase* node);
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnCreate() override;

private:
    engine::Ref<ItemInfo> info;
};

}   // namespace game
