#pragma once

#include "items/ItemInfo.h"

namespace game {

// Guesses what a purchase adds to the income of a second in the main simulation. It is a rough model for ranking
// purchases, and leaves the real rules of the economy aside.
struct IncomeForecast {
    int tapsPerSecond = 0;
    Cry currentIncomePerSecond;

    Cry CalculateProdIncrease(const ItemInfo& info, int count) const;
    // What upgrades of the reality engine add that grow with the number of such items. If one of them changes only
    // entropy or only ideas, the income of the other is part of the answer.
    Cry GetValueFromAscension(const ItemInfo& item, int count) const;
    // How much the factor of such an upgrade grows with `count` more items. It has a step for every five generators.
    static BigNumber CalculateScaledBoostFromLevel(const ItemInfo& boost, int count, BigNumber genCount);

    // What a purchase adds, as a part of the income, in the currency that gains most, for each second of waiting.
    BigNumber CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count, double time) const;
    // The same for each unit of the price. Research gets `unownedModifier` on top.
    float CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count, const Cry& cost) const;
    float unownedModifier = 1;

private:
    Cry ValueOf(const Effect& effect) const;
};

}   // namespace game
