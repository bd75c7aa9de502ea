#pragma once

#include "items/ItemInfo.h"

// What keeps an item from the player, and what can be done about it.
namespace game {

// "Needs Algae first."; "" when nothing is missing, or nobody could tell.
std::string GetMissingNeeds(const ItemInfo& item);

// What to go for on the way to the item: the nearest thing that could be had next, or else the nearest of what it needs
// that has a place in the tree. Null when all of it comes from elsewhere.
ItemInfo* FindNextOnTheWay(ItemInfo& item);

}   // namespace game
