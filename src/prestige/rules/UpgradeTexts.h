#pragma once

#include "core/BigNumber.h"

namespace game {

class ItemInfo;

// What one permanent upgrade does, in words and in the player's language.
namespace UpgradeStatsStrings {

// What the upgrade does, and what that gives now; "" for an item that has no such text.
std::string GetRealityEngineTooltip(const ItemInfo& item);

// What all copies of an upgrade give together, in the unit of the statistic that it acts on; 0 if there is none.
BigNumber GetTotalUpgradeAmount(const ItemInfo& item);
// How much a time chamber can give; 1 for anything else.
double GetUpgradeCap(const ItemInfo& item);

}   // namespace UpgradeStatsStrings

}   // namespace game
