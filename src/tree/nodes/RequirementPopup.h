#pragma once

namespace game {

class ItemInfo;

// Tells what a locked item waits for, and leads to it where that is in the tree.
void ShowRequirement(ItemInfo& item);

// For a tile that is opened by a chapter, by missions or by the rank of another simulation: opens it, or tells what is
// missing. False for any other tile.
bool AnswerLockedTap(ItemInfo& item, bool wasSelected);
// For a tile that missions bring: claims it if the missions are done, and otherwise shows them.
void AnswerMissionLock(ItemInfo& item);

// Explains why a tile waits for a level of the simulation: to each player once.
void ExplainLevel(const ItemInfo& item);

}   // namespace game
