#pragma once

#include "engine/scene/Routine.h"
#include "ui/panels/UIDecisionPanelParams.h"

// Panels in which the semblance speaks.
namespace game {

// A button that closes its panel after `action`.
UIDecisionPanelButtonParams SemblanceButton(std::string text, const engine::Color& color,
                                            std::function<void()> action = {});
// A panel with a text and one button, and no other way out.
UIDecisionPanelParams SemblanceSays(std::string body, std::string button);
// Shows the panel and waits until it begins to close, in whichever way. The next one comes while it leaves.
engine::Routine ShowAndWait(UIDecisionPanelParams request);

}   // namespace game
