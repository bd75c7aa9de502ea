#pragma once

#include "engine/scene/Routine.h"
#include "ui/panels/UIDecisionPanelParams.h"

// Panels in which the semblance speaks.
namespace game {

// It closes its panel.
UIDecisionPanelButtonParams SemblanceButton(std::string text, const engine::Color& color,
                                            std::function<void()> action = {});
// Words and one button, and no other way out.
UIDecisionPanelParams SemblanceSays(std::string body, std::string button);
// Until the panel is gone, by whatever way.
engine::Routine ShowAndWait(UIDecisionPanelParams request);

}   // namespace game
