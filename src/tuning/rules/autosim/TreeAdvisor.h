#pragma once

#include "economy/IncomeForecast.h"
#include "economy/PurchaseAdvice.h"
#include "tuning/rules/autosim/AutoSimSettings.h"

namespace game {

// Chooses what automated play buys in the main tree. Every choice is one pass over the tree in which each item may
// take the place of the best so far. Incomes are those of a second, with taps.
class TreeAdvisor {
public:
    AutoSimSettings settings = AutoSimSettings::Loaded();
    AutoMode simMode = AutoMode::COMPLETE;
    double simTime = 0;                                     // the simulated clock
    std::optional<double> maxTime;                          // the time at which the clock stops
    Cry currentIncomePerSecond;                             // without the simulated taps
    std::function<bool(const PotentialPurchase&)> filter;   // false forbids a purchase

    // `without` leaves out what costs this currency.
    PotentialPurchase OptimalNext(const Cry& income, std::optional<Cry::FieldSelector> without = {});
    // The best purchase in the other currency while the player saves for the main one.
    PotentialPurchase BuySecondary(const PotentialPurchase& main, const Cry& income) const;
    // The best purchase that takes no waiting. While an absence is played, it is the best of all.
    PotentialPurchase AffordableNow(const Cry& income) const;

    // Spends up to this part of the bank on round numbers of the generators that there are, the weakest first.
    static void MaxOutGens(double percent, bool reverse);
    static void MaxOutGens(bool reverse) { MaxOutGens(0.15, reverse); }
    static void MaxOutGens() { MaxOutGens(0.05, false); }

    // Some items open whole parts of the tree: they are bought before what only pays well.
    static int GetPriorityBase(const ItemInfo& info);
    static bool IsUnowned(const ItemInfo& item);   // whether a Casual takes it for a new thing
    // Seconds to earn the whole price, whatever the bank has of it.
    static double CalculateTimeTo(const Cry& cost, const Cry& income);
    static Cry::FieldSelector CurrencyOf(const PotentialPurchase& purchase);

protected:
    std::string lastTarget;      // the target of the last round; "" after one without a purchase
    int consecutiveTarget = 0;   // how often in a row the same target was chosen again

private:
    struct Search;
    PotentialPurchase Scan(const Search& search, PotentialPurchase best = {}) const;
    PotentialPurchase GetBetterItem(ItemInfo& newItem, const PotentialPurchase& old, const Search& search) const;
    PotentialPurchase Consider(ItemInfo& item, const Search& search) const;
    std::optional<int> CountFor(const ItemInfo& item, const Search& search) const;
    bool IsBetter(const PotentialPurchase& next, const PotentialPurchase& old, const Cry& income) const;
    double GetYAxisPriorityMultiplier(const ItemInfo& item) const;
    IncomeForecast Forecast() const { return {settings.tapsPerSecond, currentIncomePerSecond}; }
};

// Players pass gates by hand once their levels and ranks have opened them. These functions do it for automated play.
void PassOpenGates();   // the gates of items that the tree sells
void CheckGlitches();   // the gates of glitches

}   // namespace game
