#pragma once

#include "rewards/rules/Reward.h"
#include "ui/hud/UIPopupManager.h"

namespace game {

// Lets icons of a reward fly to the place where it is kept: its bank, its counter, or the door of the simulation that
// has a use for it. The reward must be a currency.
void LetFly(Reward::Kind kind, int count, engine::Vector2 from, UIPopupManager::Icons icons = {});

}   // namespace game
