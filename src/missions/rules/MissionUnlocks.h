#pragma once

namespace game {

class ItemInfo;

// Items that missions bring, in some events and in the Beyond, once all missions of their group are complete.

bool IsReadyForMissionUnlock(const ItemInfo& item);
double GetTotalMissionUnlockProgress(const ItemInfo& item);   // the progress of all its missions together, from 0 to 1
// Pays what the missions ask for and brings the item. False when that can't be paid, or the item is owned.
bool ProgBarUnlock(ItemInfo& item);

}   // namespace game
