#pragma once

namespace game {

class ItemInfo;

// Tells what a locked item waits for, and leads to it where that is in the tree.
void ShowRequirement(ItemInfo& item);

// Explains why a tile waits for a level of the simulation: to each player once.
void ExplainLevel(const ItemInfo& item);

}   // namespace game
