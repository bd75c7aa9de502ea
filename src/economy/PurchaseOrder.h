#pragma once

#include "items/ItemInfo.h"

namespace game {

// How many a press buys. The settings know it by its number.
enum class PurchaseOrder : int {
    One = 1,
    Ten = 10,
    Hundred = 100,
    Most = -1,   // as many as the bank pays
    Next = -2,   // up to the next full ten; in the Beyond, up to the bar's next rank
};

// How many of an item the next press buys, whatever it is: never more than can be owned. With the order Next, none
// while a body of the Beyond has earned a rank that the player hasn't taken. Buttons and badges ask here; the card of
// such a body sells fewer while the bank doesn't pay the whole way to the next rank.
int CountToBuy(const ItemInfo& item, PurchaseOrder order);
int CountToBuy(const ItemInfo& item);   // by the order that all buttons share
// The fewest that a press could buy, whatever the bank holds. Whoever can pay for these can press the button.
int LeastToBuy(const ItemInfo& item, PurchaseOrder order);

// Buttons and the settings change the order that all share, and the next run remembers it.
void ChoosePurchaseOrder(PurchaseOrder order);
void ChooseNextPurchaseOrder();   // One, Ten, Hundred, Most, Next, and round again
void RestorePurchaseOrder();

}   // namespace game
