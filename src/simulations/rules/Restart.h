#pragma once

namespace game {

class ItemInfo;

// What all ways of beginning the Beyond or an event anew have in common.

// It is the player's, and keeps its amount: achievements, statistics, what was bought in a store, the nanobots.
bool IsSparedByReset(const ItemInfo& item);
// Also what is spared stands still afterwards, has no ranks, and is revealed again.
void ResetRunState(ItemInfo& item);
void KeepOnlyVaradodiz();   // of the bank, and of what an absence has earned

}   // namespace game
