#pragma once

#include "items/ItemInfo.h"

// What an entry of the logit store brings: the items that it opens, and what those do.
namespace game::LocalizedStoreUpgradeText {

bool AppliesTo(const ItemInfo& item);
std::string Description(const ItemInfo& store);

// What an item does for the whole simulation: who or what is boosted, and how much. None for other effects.
struct Boost {
    std::string label;
    double multiplier = 0;
    std::string benefit;   // "makes all ideas 1.5 times as many", for use inside a sentence
};
std::optional<Boost> TryGetBoost(const ItemDefinition& node, const Effect& effect);

}   // namespace game::LocalizedStoreUpgradeText
