#pragma once

#include "engine/base/Event.h"

// Three achievements for players who have given the game much of their time.
namespace game::Supporters {

// After each ad that was watched to its end. Marks every level that is newly reached.
void CheckSupporterAchievementStatus(bool instant);

// The highest of them, from 1 to 3, and whether its thanks are wanted at once.
inline engine::Event<int, bool> OnLevelReached;

}   // namespace game::Supporters
