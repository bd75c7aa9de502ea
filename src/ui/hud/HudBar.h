#pragma once

#include "engine/canvas/CanvasRect.h"
#include "ui/hud/HudState.h"
#include "ui/kit/ShowGate.h"

namespace game {

// A part of the HUD that slides out of the screen while there is no use for it.
class HudBar final : public engine::Component {
public:
    engine::Vector2 away{0, 0};               // where it goes, from its place
    std::function<bool(HudState)> isWanted;   // whether it shows in this state of the HUD
    Gate gate;                                // whether it shows at this moment; without one, it always does

    bool IsLoaded() const { return isLoaded; }

    // Lets a sequence place it: 0 is out of the screen, 1 is its place. Without a progress, it follows the HUD again.
    void ShowAt(std::optional<float> progress);

    void OnCreate() override;
    void OnFixedStep() override { Refresh(); }

private:
    void Refresh();
    void Place(float progress);

    engine::Vector2 place{0, 0};
    float shown = 1;
    bool isLoaded = true, isHeld = false;
    engine::Tween sliding;
};

HudBar& MakeHudBar(engine::CanvasRect& part, engine::Vector2 away, std::function<bool(HudState)> isWanted,
                   Gate gate = {});

}   // namespace game
