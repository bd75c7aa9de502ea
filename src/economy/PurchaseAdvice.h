#pragma once

#include "items/ItemInfo.h"

// What to buy next. Buttons that show the next goal ask here, and so does whoever plays for the player.
namespace game {

// How long so much takes at this income; the slowest currency counts. Infinite where one of them never comes in.
double SecondsToEarn(const Cry& amount, const Cry& incomePerSec);

// Whether `val` is earned sooner than `baseVal`. A currency without income counts as a very slow one.
bool LessThanProportional(const Cry& baseVal, const Cry& val, const Cry& incomePerSec);

// The next new thing for a button: the first that `bought` leads to, else what can be paid soonest. Null for none.
ItemInfo* GetSuggestedPurchase(const ItemInfo* bought);

// A purchase that was thought through.
struct PotentialPurchase {
    ItemInfo* target = nullptr;   // null when there is nothing to buy
    int count = 1;
    Cry cost;
    double time = 0;        // seconds until the bank covers it
    BigNumber efficiency;   // by how much the income grows, for each second of waiting

    explicit operator bool() const { return target != nullptr; }
    BigNumber EfficiencyOfOne() const { return efficiency / count; }
};

// Plans the purchases of the main tree as somebody does who wants to get ahead:
//
//     TreeAdvisor advisor;
//     while (PotentialPurchase next = advisor.OptimalNext(income)) {
//         loop.Advance(next.time);
//         Calculator::BuyItem(*next.target, next.count);
//     }
struct TreeAdvisor {
    enum class Mode { Optimal, Cheapest };
    Mode mode = Mode::Optimal;
    double tapsPerSecond = 0;
    double secondsPlayed = 0;        // after the first hour, generators come in numbers that make a difference
    float yAxisPriorityWeight = 0;   // above 0, what stands higher in the tree is worth more
    int consecutiveMax = 10;         // so often the same item is the best in a row; then something else is

    // `without` leaves out what costs this currency.
    PotentialPurchase OptimalNext(const Cry& incomePerSec, std::optional<Cry::FieldSelector> without = {});
    // What can be had in the other currency while the player waits for the main purchase.
    PotentialPurchase BuySecondary(const PotentialPurchase& main, const Cry& incomePerSec) const;
    // The best that the bank pays now.
    PotentialPurchase AffordableNow(const Cry& incomePerSec) const;

private:
    struct Search;
    PotentialPurchase Find(const Search& search) const;
    PotentialPurchase Consider(ItemInfo& item, const Search& search) const;
    bool IsBetter(const PotentialPurchase& next, const PotentialPurchase& best, const Search& search) const;
    float HeightFactor(const ItemInfo& item) const;

    engine::Ref<ItemInfo> lastTarget;
    int timesInARow = 0;
};

// Gates that the player's levels and ranks have opened are passed by hand. This does it for whoever has none.
void PassOpenGates();

}   // namespace game
