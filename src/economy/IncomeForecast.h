#pragma once

#include "items/ItemInfo.h"

namespace game {

// Guesses what a purchase adds to the income of a second in the main simulation. It is a rough model for ranking
// purchases, and asks nobody what they would really change.
struct IncomeForecast {
    int tapsPerSecond = 0;
    Cry currentIncomePerSecond;

    Cry CalculateProdIncrease(const ItemInfo& info, int count) const;
    // The part of it that comes from upgrades of the reality engine which grow with the number of such items. Once one
    // of them changes the income of a currency, the answer also holds the whole income of the other one.
    Cry GetValueFromAscension(const ItemInfo& item, int count) const;
    // How much the factor of such an upgrade grows. It has a step for every five generators.
    static BigNumber CalculateScaledBoostFromLevel(const ItemInfo& boost, int count, BigNumber genCount);

    // The growth as a part of the income, in the currency that gains most, for each second of waiting.
    BigNumber CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count, double time) const;
    // The same for each unit of the price. Research gets `unownedModifier` on top.
    float CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count, const Cry& cost) const;
    float unownedModifier = 1;

private:
    Cry ValueOf(const Effect& effect) const;
};

}   // namespace game
