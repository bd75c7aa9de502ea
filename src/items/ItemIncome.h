#pragma once

#include "items/ItemInfo.h"

namespace game {

// What one effect of `source` multiplies the income of its target by, with all that are owned of `source`.
BigNumber FactorOfEffect(const ItemInfo& source, const Effect& effect);

// What multiplies the income of every generator: speed, and in events also badges and the level of the challenge.
BigNumber FactorOfAllGenerators();

// The owned items that speed up the whole simulation, each with its factor. The boost comes on top of them.
void ForEachGameSpeed(const std::function<void(const ItemInfo& source, double factor)>& call);

// Works out a progress bar's speed anew, since what speeds it up may have changed. GetClock uses what came out.
void ReadSpeed(const ItemInfo& bar);

// Whether owned amounts have changed since the last call, other than statistics. Incomes follow in the next step.
bool TakeOwnedChange();

}   // namespace game
