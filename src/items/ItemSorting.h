#pragma once

#include "items/ItemInfo.h"

// In which order stores and lists show items, and which one is the next to suggest.
namespace game {

int GetDefaultSort(const ItemInfo& card);                  // by how rare a card is
int GetRankUpSort(const ItemInfo& card);                   // those that can level up come first
BigNumber GetDefaultGeneratorSort(const ItemInfo& item);   // by price in entropy; glitches come last
BigNumber GetCivGeneratorSort(const ItemInfo& item);       // by price in ideas; glitches come last

// The research list of the main simulation, lowest first: the story, gates that can be passed, what can be bought by
// the size of its price, and at the end the gates that are still closed.
double GetSimScoreSort(const ItemInfo& item);

// Value for money, highest first: the income that a purchase adds in entropy or ideas, for what it costs. The purchase
// is what the player is set to buy at once.
BigNumber GetValueSort(const ItemInfo& item);
BigNumber GetValueSortIdeas(const ItemInfo& item);

// Both functions answer null when there is no such item.
ItemInfo* FindLeastExpensiveNode();              // the cheapest upgrade or research, in entropy
ItemInfo* FindLeastExpensiveNewRelativeNode();   // what is new and the soonest paid by the current income

}   // namespace game
