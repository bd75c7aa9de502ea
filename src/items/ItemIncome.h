#pragma once

#include "items/ItemInfo.h"

namespace game {

// What all that are owned of an item multiply the income of a generator with, by one of its effects on it.
BigNumber FactorOfEffect(const ItemInfo& source, const Effect& effect);

// What multiplies the income of every generator: speed, and in events also badges and the level of the challenge.
BigNumber FactorOfAllGenerators();

// The owned items that speed up the whole simulation, each with its factor. The boost comes on top of them.
void ForEachGameSpeed(const std::function<void(const ItemInfo& source, double factor)>& call);

}   // namespace game
