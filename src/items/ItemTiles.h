#pragma once

#include "items/ItemDefs.h"

namespace game {

// Whether the item stands in a tree. Rules ask this, since they also run where no tree is built.
bool HasTile(const ItemDefinition& item);

// Upgrades of the reality engine that others have replaced: they have neither a tile nor a row.
bool IsReplacedUpgrade(std::string_view id);

// The future as older saves know it. Its items are placed in no tree and sold in no store.
const ItemDefs::IdSet& FutureHumansIgnoreList();
bool IsNeverPlaced(std::string_view id);

}   // namespace game
