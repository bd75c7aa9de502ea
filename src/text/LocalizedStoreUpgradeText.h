#pragma once

#include "items/ItemInfo.h"

// Texts for the entries of the logit store: the items that an entry opens, and the effects of these items.
namespace game::LocalizedStoreUpgradeText {

bool AppliesTo(const ItemInfo& item);
std::string Description(const ItemInfo& store);

// The effect of an item on the whole simulation: what is boosted, and how much.
struct Boost {
    std::string label;
    double multiplier = 0;
    std::string benefit;   // "makes all ideas 1.5 times as many", for use inside a sentence
};
std::optional<Boost> TryGetBoost(const ItemDefinition& node, const Effect& effect);

}   // namespace game::LocalizedStoreUpgradeText
