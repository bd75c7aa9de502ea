#pragma once

#include "engine/base/Time.h"

namespace game {

class ItemInfo;

// A picture and a few words of thanks, in a panel.
namespace ThankYouNote {

// Thanks a supporter of level 1 to 3.
void ShowMessage(int lvl, engine::Duration delay, bool pDismissOnBackgroundTouch);
void AchievmentUnlocked(int lvl, bool instant);   // the same, at once or after the ad that led to it
void ShowRebootMessage(const ItemInfo& ach);      // for a prize of an older game; nothing for other achievements
void ShowFor(const ItemInfo& achievement);        // whichever of these notes belongs to the achievement, if any

}   // namespace ThankYouNote

}   // namespace game
