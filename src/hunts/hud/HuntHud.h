#pragma once

#include "hunts/rules/CalendarWindow.h"
#include "ui/hud/HudMeter.h"

namespace game {

struct HuntLook;

// Counts down to the end of a season, with a bar that empties.
struct Holiday_button final : HudMeter {
    static engine::SceneObject& AddTo(engine::SceneObject& column, const std::string& title, const engine::Color& color,
                                      const std::string& season, std::function<void()> onPress);
    CalendarWindow window;

    void UpdateProgress();
};

// A line that says how many things are still hidden. It isn't shown in the view of the tree.
engine::SceneObject& AddHuntTracker(engine::SceneObject& column, const HuntLook& look);

}   // namespace game
