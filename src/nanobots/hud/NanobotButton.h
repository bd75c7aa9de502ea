#pragma once

#include "nanobots/rules/NanobotClock.h"
#include "ui/kit/Look.h"

namespace game {

class Cry;

// The nanobots' button on the HUD. It says what they are doing and for how much longer; a press starts them, gives them
// other work, or offers to wake them.
class BoostTimer final : public engine::Component {
public:
    // Adds the button, and beside it the one of the fleet's panel. Both are seen while UIHideNano says so.
    static BoostTimer& AddTo(engine::SceneObject& column);

    void EmitRing();
    void OnCreate() override;
    void OnFrame() override;

private:
    void Build();
    void ShowEarned();   // shows what the run that has ended brought
    void ShowAutoTap(const Cry& amount);

    engine::Ref<engine::Image> icon, imgAltModeIcon, progressBar;
    engine::Ref<engine::Label> modeText, text;
    BoostTimerStates lastState = BoostTimerStates::COOLDOWN;
    bool isRingDue = false;   // the ring waits until the button is seen, outside the reality engine
    std::string_view shownIcon, shownBadge, shownMode;
    int shownSeconds = -1;
    engine::Tween pulsing;
};

}   // namespace game
