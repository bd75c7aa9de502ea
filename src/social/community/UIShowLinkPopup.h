#pragma once

#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

// Adds an entry for each link of this tab that has an address: see content/links.txt. Answers how many.
int AddLinks(engine::SceneObject& list, std::string_view tab);

// Gives a panel the two buttons of an invitation. Both close it.
UIDecisionPanelParams Invitation(UIDecisionPanelParams panel, const std::string& refusal,
                                 const std::string& confirmation, std::function<void()> accept);
// Gives a panel a single button, which closes it.
UIDecisionPanelParams Notice(UIDecisionPanelParams panel);

}   // namespace game
