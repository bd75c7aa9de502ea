#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

class DividedBar;

// How many nodes of the terminus chamber are complete.
class Terminus_Chamber_Tracker_UI final : public engine::Component {
public:
    static Terminus_Chamber_Tracker_UI& AddTo(engine::SceneObject& parent);
    void UpdateTrackerLabel();

    void OnCreate() override;
    void OnEnable() override { UpdateTrackerLabel(); }

private:
    engine::Ref<DividedBar> bar;
    engine::Ref<engine::Label> trackerLabel;
};

// The top bar of the terminus chamber: the tracker and, at the end of the experiment, the button that validates it.
class Terminus_TopBarUI final : public engine::Component {
public:
    enum class TerminusState : int { Hidden, ShowProgress, ShowBoth };
    static Terminus_TopBarUI& AddTo(engine::SceneObject& holder);   // the holder is a column below the banks
    static TerminusState DetermineState();
    inline static engine::Event<> OnValidateSimulation;

    void OnFixedStep() override;

private:
    engine::Ref<engine::SceneObject> topBar, validateSimulationBtn;
};

}   // namespace game
