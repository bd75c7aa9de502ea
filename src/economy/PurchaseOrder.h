#pragma once

#include "items/ItemInfo.h"

namespace game {

// How many of an item the next press buys, by the order that all buttons share: see Calculator::purchaseOrder. Never
// more than can be owned, and one where the order asks for none.
int CountToBuy(const ItemInfo& item);
int CountToBuy(const ItemInfo& item, int order);   // for a store with an order of its own

// Buttons and settings change the order, and the next run remembers it.
void ChoosePurchaseOrder(int order);
void ChooseNextPurchaseOrder();   // 1, 10, 100, -1, -2, and round again
void RestorePurchaseOrder();

}   // namespace game
