#pragma once

#include "items/ItemInfo.h"

// What to buy next. Buttons that show the next goal ask here, and so does whoever plays for the player.
namespace game {

// How long it takes to earn an amount; the slowest currency counts. Infinite where a currency has no income.
double SecondsToEarn(const Cry& amount, const Cry& incomePerSec);

// Amounts in several currencies, brought down to one number so that they can be compared.
namespace AutoHelper {

// The largest quotient of a slot. A slot whose divisor is 0 counts for nothing, and neither do sim circuits.
BigNumber DivideAndGetMost(const Cry& numerator, const Cry& denominator, double denomBase = 0);
inline BigNumber GetMost(const Cry& val) { return Cry::SelectSingleMax(val).value; }
inline double DivideIfValid(double numerator, double denominator, double defaultValue) {
    return denominator == 0 ? defaultValue : numerator / denominator;
}
// Whether `val` is earned sooner than `baseVal`. A currency without income counts as a very slow one.
bool LessThanProportional(const Cry& baseVal, const Cry& val, const Cry& incomePerSec);
// Whether the item costs this currency. Knows only the currencies that the main simulation sells things for.
bool CostMatchesCurrency(const ItemInfo& info, CurrencyType currency);

}   // namespace AutoHelper

// Neither a lock, nor the player's level, nor a chapter stands in the way.
bool IsOpenInTree(const ItemInfo& item);

// The next new thing for a button: the first that `bought` leads to, else what can be paid soonest. Null for none.
ItemInfo* GetSuggestedPurchase(const ItemInfo* bought);

// A purchase with the time that it takes to earn, and with its gain.
struct PotentialPurchase {
    ItemInfo* target = nullptr;   // null when there is nothing to buy
    int count = 1;
    Cry cost;
    double time = 0;              // seconds until it is earned; 0 when the bank covers it
    BigNumber efficiency;         // by how much the income grows, for each second of waiting
    bool isConsecutive = false;   // the search began with what was bought last

    explicit operator bool() const { return target != nullptr; }
    BigNumber indEff() const { return efficiency / count; }
};

}   // namespace game
