#pragma once

#include "ui/hud/AbstractDashboard.h"

namespace game {

// The dashboard's panel of the missions: the boost, and a button for each slot, "slot 0" to "slot 4".
class DispatchStore final : public DashboardPanel {
public:
    static bool IsOpen();   // the player has met missions

    int GetCount() override;
    bool IsTabShown() const override { return IsOpen(); }
};

// On the HUD, while a mission has come back or could be sent. It leads to the panel.
namespace UI_DispatchMissions {
void AddTo(engine::SceneObject& parent);
}

// On the HUD, while the boost runs: how fast, and for how long.
namespace DispatchBoost_UI {
void AddTo(engine::SceneObject& parent);
}

}   // namespace game
