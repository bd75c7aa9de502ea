#pragma once

#include "engine/scene/Component.h"

namespace game {

class ItemInfo;

// Makes the tile of a bronze badge show the highest badge that the player has won in the same event.
class UI_Badge_Icon final : public engine::Component {
public:
    void OnFixedStep() override;
};

// Shows a panel in which a badge fills up over the badge that it follows.
void ShowBadgePopup(ItemInfo& badge, bool showAnim = true);

}   // namespace game
