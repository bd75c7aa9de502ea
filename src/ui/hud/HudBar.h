#pragma once

#include "engine/canvas/CanvasRect.h"
#include "ui/hud/HudState.h"
#include "ui/kit/ShowGate.h"

namespace game {

class HudBase;

// A part of the HUD that slides out of the screen while the player has no use for it. In a new scene nothing slides.
class HudBar final : public engine::Component {
public:
    engine::Vector2 away{0, 0};               // how far the part goes from its place
    std::function<bool(HudState)> isWanted;   // whether the part shows in this state of the HUD
    Gate gate;                                // whether the part shows at this moment; without a gate, it always does

    bool IsLoaded() const { return isLoaded; }

    // Lets a sequence place the bar: at 0 it is out of the screen, at 1 in its place. Without a progress, the bar
    // follows the HUD again.
    void ShowAt(std::optional<float> progress);

    void OnCreate() override;
    void OnFixedStep() override;

private:
    void Refresh();
    void Place(float progress);

    engine::Ref<HudBase> hud;
    engine::Vector2 place{0, 0};
    float shown = 1;
    bool isNew = true, isLoaded = true, isHeld = false;
    engine::Tween sliding;
};

HudBar& MakeHudBar(engine::CanvasRect& part, engine::Vector2 away, std::function<bool(HudState)> isWanted,
                   Gate gate = {});

}   // namespace game
