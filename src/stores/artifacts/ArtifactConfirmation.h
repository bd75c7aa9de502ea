#pragma once

namespace game {

class ItemInfo;

// Shows an item of the artifact stores with what it still needs, and offers what can be done about it; a store needn't
// be open. Its buttons are pressed by "unlock", "view" and "move".
void ShowConfirmationMenu(ItemInfo& item);

// The player came to this simulation for an item: the store opens with its confirmation.
void CheckForSelectedItem();

// A tap on a tile that waits for an artifact leads to that. False for any other tile.
bool CenterOnStoreItem(const ItemInfo& node);

}   // namespace game
