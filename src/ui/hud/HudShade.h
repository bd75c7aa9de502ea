#pragma once

#include "engine/canvas/Image.h"

namespace game {

// Night behind the parts of the HUD, while a tree is shown: its tiles and lines don't peep through their gaps.
class HudShade final : public engine::Component {
public:
    std::function<std::vector<engine::Rect>()> places;   // in pixels

    void OnAfterFrame() override;

private:
    std::vector<engine::Image*> patches;
};

}   // namespace game
