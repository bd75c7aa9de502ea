#pragma once

#include "items/ItemInfo.h"

namespace game {

// What one more of an item adds to the income of a second in the main simulation: by itself, by what it does for
// others, and through upgrades that grow with the number of such items.
Cry CalculateProdIncrease(const ItemInfo& item, double tapsPerSecond);

}   // namespace game
