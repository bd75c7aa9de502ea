#pragma once

#include "items/ItemInfo.h"

// What keeps an item from the player, and what can be done about it.
namespace game {

// "Needs Algae first.", "Needs Air ×5 first."; "" when nothing is missing, or nobody could tell.
std::string GetMissingNeeds(const ItemInfo& item);

// The item to go for on the way to this one: the nearest that could be had next, or else the nearest required one with
// a place in the tree. Null when all required items come from elsewhere.
ItemInfo* FindNextOnTheWay(ItemInfo& item);

}   // namespace game
