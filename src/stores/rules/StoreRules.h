#pragma once

#include "items/ItemInfo.h"
#include "items/ItemUnlocks.h"

// What all stores ask about an item.
namespace game {

// The first requirement that isn't exceeded; null for none. The lock level and unknown items don't count.
const Req* FirstUnmetLockRequirement(const std::vector<Req>& required);
// "Reach level 5"; "" for no requirement, or one that has no name.
std::string LockedRequirementText(const Req* req);

// Whether a store's badge counts the item once it can be paid.
bool IsOnOffer(const ItemInfo& item, bool hideIfOwned);
// How many of it must be affordable for that, by the store's purchase order.
int CountForBadge(const ItemInfo& item, int order);

}   // namespace game
