#pragma once

#include "items/EventData.h"
#include "items/ItemInfo.h"
#include "items/ItemUnlocks.h"

// What all stores ask about an item.
namespace game {

// The first requirement that isn't exceeded; null if there is none. The lock level and unknown items don't count.
const Req* FirstUnmetLockRequirement(const std::vector<Req>& required);
// "Reach level 5"; "" for no requirement, or one that has no name.
std::string LockedRequirementText(const Req* req);

// In some events generators stop earning, and buying more of them is of no use.
bool HasStoppedEarning(const ItemInfo& item);
// What has become of a generator that has stopped earning.
GeneratorEnd EndOf(const ItemInfo& item);

// Whether a store's badge counts the item once it can be paid.
bool IsOnOffer(const ItemInfo& item, bool hideIfOwned);

}   // namespace game
