#pragma once

#include "engine/scene/Component.h"

namespace game {

class ItemInfo;

// Lets a tile of the achievements' grid that shows a bronze badge show the highest that is won of its event.
class UI_Badge_Icon final : public engine::Component {
public:
    void OnFixedStep() override;
};

// A panel in which a badge fills up over the one that it follows.
void ShowBadgePopup(ItemInfo& badge, bool showAnim = true);

}   // namespace game
