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
    // The stage takes its place at once, for a view that has just come: the last one may have had a card beside it.
    static void Settle();

    void OnCreate() override { instance = this; }
    void OnFixedStep() override { Follow(0.15f); }

private:
    void Follow(float haste);

    inline static engine::Ref<HudStage> instance;
    engine::Vector2 low{0, 0}, high{0, 0};   // how much the HUD takes of the world's area, from its two corners
};

}   // namespace game
