#pragma once

#include "items/ItemInfo.h"

// What an item is, in a word or two.
namespace game {

std::string GetCategoryText(const ItemInfo& item);   // "Life", "Level 3 - Rare"; "" for what needs no word
// What else it is: the garden it lives in, what a dinosaur eats and when it lived, the kind of a celestial body.
std::string GetTagText(const ItemInfo& item);

}   // namespace game
