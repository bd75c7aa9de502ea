#pragma once

#include "engine/scene/Component.h"

namespace game {

// The area in whose middle the world is shown. What the player looks at in a garden stands beside its card. In a tall
// window with a card or an open panel there is little room for the world, between the column below the banks and the
// buttons.
class HudStage final : public engine::Component {
public:
    // The area in pixels. Empty while the HUD is hidden.
    static engine::Rect Area();

    void OnCreate() override { instance = this; }
    void OnFixedStep() override;

private:
    inline static engine::Ref<HudStage> instance;
    engine::Vector2 low{0, 0}, high{0, 0};   // how much the HUD takes of the world's area, from its two corners
};

}   // namespace game
