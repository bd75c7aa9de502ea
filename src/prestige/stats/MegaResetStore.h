#pragma once

#include "core/SimulationOrigin.h"
#include "engine/scene/Component.h"

namespace game {

class UIDecisionPanel;

// The section of the legacy protocol, and the questions that come before each of the two deep resets.
class MegaResetStore final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& list);

    // Asks twice whether to reset the main simulation for nothing, and tells whether that was done.
    static void EnterNewResetSimulationFlow(std::function<void(bool didReset)> afterCallback);
    static void ShowJustResetUI();   // in the new game: what the legacy protocol has given

    // Begins with the first question. False while a question is open already, and when the reward is claimed.
    bool ClickEnterMegaPrestigeFlow();

    void OnDisable() override { waiting.Cancel(); }

private:
    void Ask(const std::string& dialog, std::function<void()> onYes);

    engine::Ref<UIDecisionPanel> question;
    engine::Tween waiting;   // runs between the two questions
};

// The tool that resets a simulation. Only the main simulation can be reset.
class ResetSimulationCommand {
public:
    static void TriggerResetSimulationCommand(SimulationOrigin forOrigin,
                                              std::function<void(bool didReset)> afterCallback = {});
};

}   // namespace game
