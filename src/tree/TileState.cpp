/*
 * Works out from an item's ownership, locks and price how its tile is to appear. The first test
 * that fits decides: owned, then unlocked, then announced.
 */
#include "tree/TileState.h"

#include "economy/Calculator.h"
#include "items/ItemSearches.h"

namespace game {

bool IsGenerator(const ItemInfo& item) {
    return item.category == CategoryType::UPGRADE || item.category == CategoryType::UPGRADE_TECH;
}

TileState TileStateOf(const ItemInfo& item) {
    bool isGenerator = IsGenerator(item);
    if (item.OwnsAnyAmountOf()) return isGenerator ? TileState::Owned : TileState::Complete;
    if (!item.locked()) {
        // The level comes before the price, so an item that could be paid is still BehindLevel
        // while its score lock holds.
        if (item.IsSimScoreLocked()) return TileState::BehindLevel;
        return Calculator::CanPlayerAffordItem(item) ? TileState::CanBeBought : TileState::NotYet;
    }
    // Generators are announced from further away than what makes them better.
    bool isAnnounced = isGenerator ? SearchForReqUnlockedTypeUpgrade(item, 3) : item.AnyReqUnlocked() && ShouldShowPreviewMarker(item);
    return isAnnounced ? TileState::ToCome : TileState::Hidden;
}

}   // namespace game
