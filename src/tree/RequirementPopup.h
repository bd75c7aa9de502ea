#pragma once

namespace game {

class ItemInfo;

// Tells what a locked item waits for, and leads to it where that is in the tree.
void ShowRequirement(ItemInfo& item);

}   // namespace game
