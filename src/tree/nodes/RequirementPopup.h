#pragma once

namespace game {

class ItemInfo;

// Tells the player what a locked item needs, and leads to it where it is in the tree.
void ShowRequirement(ItemInfo& item);
// Goes to the item's tile or, while nothing of it is to be seen yet, to the next step on the way there.
void ShowOnTree(ItemInfo& item);

// Answers a tap on a tile that a chapter, missions or the rank of another simulation opens: opens the tile, or tells
// what is missing. False for any other tile.
bool AnswerLockedTap(ItemInfo& item, bool wasSelected);
// Answers a tap on a tile that missions bring: claims the tile if the missions are done, and otherwise shows them.
void AnswerMissionLock(ItemInfo& item);

// Explains, once to each player, why a tile waits for a level of the simulation.
void ExplainLevel(const ItemInfo& item);

}   // namespace game
