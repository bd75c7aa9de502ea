#pragma once

namespace game {

class ItemInfo;

// A picture and a few words of thanks, in a panel.
namespace ThankYouNote {

void ShowMessage(int lvl, bool pDismissOnBackgroundTouch);   // thanks a supporter of level 1 to 3
void AchievmentUnlocked(int lvl, bool instant);              // the same, at once or after the ad that led to it
// The note that belongs to an achievement, if it has one.
void ShowFor(const ItemInfo& achievement);

}   // namespace ThankYouNote

}   // namespace game
