#pragma once

#include "beyond/sky/rules/SpaceTime.h"
#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

// The buttons for slower, pause and faster, with the speed above them.
class SpaceTimeControls : public engine::Component {
public:
    void ClickFoward() { DoDirectionClick(1); }
    void ClickBackward() { DoDirectionClick(-1); }
    void DoDirectionClick(int sign);
    void PauseMovement();

    void OnCreate() override;
    void OnFrame() override;

protected:
    virtual bool ShowsPlayIcon() const = 0;
    engine::Ref<engine::SceneObject> holder;

private:
    engine::Ref<engine::Label> txt;
    engine::Ref<engine::SceneObject> imgPause, imgPlay;
    std::optional<std::pair<double, int>> written;   // the speed and the language of the text
};

// The controls for the speed of time on the HUD, from the Beyond's second rank on. As a SpaceTime, the class also
// answers for the speed: SpaceTimeController::Speed().
class SpaceTimeController final : public SpaceTimeControls, public SpaceTime {
public:
    inline static engine::Ref<SpaceTimeController> instance;

    void OnCreate() override;
    void OnFixedStep() override;

private:
    bool ShowsPlayIcon() const override { return IsPaused(); }
};

// The controls for the speed of time in places other than the HUD, such as the photo mode.
class SpaceTimeSlave final : public SpaceTimeControls {
    bool ShowsPlayIcon() const override { return SpaceTime::Speed() == 0; }
};

}   // namespace game
