#pragma once

#include "engine/base/Lock.h"
#include "ui/hud/AbstractDashboard.h"

namespace game {

// The dashboard's panel of the missions: the boost, and a button for each slot, "slot 0" to "slot 4".
class DispatchStore final : public DashboardPanel {
public:
    static bool IsOpen();   // the player has met missions
    // The player is being led to the first mission. Until it is back, the key of the side panel doesn't close it.
    inline static engine::Lock isTaught;

    int GetCount() override;
    bool IsTabShown() const override { return IsOpen(); }
};

// A button on the HUD that leads to the panel of the missions. Shown while a mission has come back or could be sent.
namespace UI_DispatchMissions {
void AddTo(engine::SceneObject& parent);
}

// The boost's speed and the time that is left of it, on the HUD while it runs.
namespace DispatchBoost_UI {
void AddTo(engine::SceneObject& parent);
}

}   // namespace game
