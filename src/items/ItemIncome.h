#pragma once

#include "items/ItemInfo.h"

namespace game {

// What all that are owned of an item multiply the income of a generator with, by one of its effects on it.
BigNumber FactorOfEffect(const ItemInfo& source, const Effect& effect);

}   // namespace game
