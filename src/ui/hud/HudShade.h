#pragma once

#include "engine/canvas/Image.h"

namespace game {

// Darkens the gaps between the parts of the HUD while a tree is shown, so that nobody sees or hits a tile there.
class HudShade final : public engine::Component {
public:
    std::function<std::vector<engine::Rect>()> places;   // the places of the HUD's parts, in pixels

    // Whether the shade covers this point. A player who misses a button by a little doesn't mean the tile behind it.
    static bool Covers(engine::Vector2 screenPoint);

    void OnCreate() override { current = this; }
    void OnAfterFrame() override;

private:
    inline static engine::Ref<HudShade> current;

    std::vector<engine::Image*> patches;
};

}   // namespace game
