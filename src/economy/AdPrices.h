#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The two usual prices of what an ad brings, in Varadodiz, for players who skip the ad. Both are items, so that whoever
// follows purchases hears of them.
inline int SinglePrice() { return int("store_ad_single"_item->baseCost.c); }
inline int DoublePrice() { return int("store_ad_double"_item->baseCost.c); }

}   // namespace game
