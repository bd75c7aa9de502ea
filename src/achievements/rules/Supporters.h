#pragma once

#include "engine/base/Event.h"

// Three achievements for players who have given the game much of their time.
namespace game::Supporters {

// Is called after each ad that was watched to its end. Marks every level that is newly reached.
void CheckSupporterAchievementStatus(bool instant);

// The highest level reached, from 1 to 3, and whether to thank the player at once.
inline engine::Event<int, bool> OnLevelReached;

}   // namespace game::Supporters
