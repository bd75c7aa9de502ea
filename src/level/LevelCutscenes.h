#pragma once

namespace game {

class ItemInfo;

// Takes the levels that wait, saves, and celebrates them.
void LevelUpWithCutscene();
// Shows what a level has opened in the tree. The item is owned and saved before.
void DoSimUnlockCutscene(ItemInfo& item);

// --- For tests and tools

void TestNodeCutscene();   // shows it for the enzymes

}   // namespace game
