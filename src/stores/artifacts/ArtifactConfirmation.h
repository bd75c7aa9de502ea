#pragma once

namespace game {

class ItemInfo;

// Shows an item of the artifact stores with what it still needs, and offers what can be done about it; a store needn't
// be open. Its buttons are pressed by "unlock", "view" and "move".
void ShowConfirmationMenu(ItemInfo& item);

// If the player came to this simulation for an item, opens the store with the confirmation of that item.
void CheckForSelectedItem();

// Shows the artifact that a tile waits for. False, and nothing happens, for a tile that waits for none.
bool CenterOnStoreItem(const ItemInfo& node);

}   // namespace game
