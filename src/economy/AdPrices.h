#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The two usual prices of what an ad brings, in Varadodiz, for players who skip the ad. Both are items, so that whoever
// follows purchases hears of them.
inline const ItemInCode &ITEM_STORE_AD_SINGLE = "store_ad_single"_item, &ITEM_STORE_AD_DOUBLE = "store_ad_double"_item;
inline int SinglePrice() { return int(ITEM_STORE_AD_SINGLE->baseCost.c); }
inline int DoublePrice() { return int(ITEM_STORE_AD_DOUBLE->baseCost.c); }

}   // namespace game
