#pragma once

#include "items/ItemInfo.h"

namespace game {

// Guesses what a purchase adds to the income of a second in the main simulation. It is a rough model for ranking
// purchases, and leaves the real rules of the economy aside.
struct IncomeForecast {
    int tapsPerSecond = 0;
    Cry currentIncomePerSecond;

    Cry CalculateProdIncrease(const ItemInfo& info, int count) const;
    // Some upgrades of the reality engine grow with the number of generators or of research. What they would add with
    // `count` more of this item. If an upgrade changes only entropy or only ideas, the income of the other is part of
    // the answer.
    Cry GetValueFromAscension(const ItemInfo& item, int count) const;
    // How much the factor of an upgrade that counts generators grows with `count` more of them. The factor has a step
    // for every five generators.
    static BigNumber CalculateScaledBoostFromLevel(const ItemInfo& boost, int count, BigNumber genCount);

    // How much a purchase is worth the wait: the part by which it raises the income, divided by the seconds of waiting.
    // The currency that gains most counts.
    BigNumber CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count, double time) const;
    // How much a purchase is worth its price: the part by which it raises the income, divided by the price. Research
    // gets `unownedModifier` on top.
    float CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count, const Cry& cost) const;
    float unownedModifier = 1;

private:
    Cry ValueOf(const Effect& effect) const;
};

}   // namespace game
