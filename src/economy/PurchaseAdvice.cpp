/*
 * Compares prices in several currencies by the time that it takes to earn them, and uses this to
 * suggest the next item to buy. `GetSuggestedPurchase` filters the items that are open, then keeps
 * the one that `LessThanProportional` finds quickest to earn. The bank plays no part in that
 * choice, only price and income.
 */
#include "economy/PurchaseAdvice.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"

namespace game {

double SecondsToEarn(const Cry& amount, const Cry& incomePerSec) {
    double seconds = 0;
    for (Cry::FieldSelector field : Cry::FIELDS) {
        BigNumber missing = amount.GetField(field);
        // The currencies are earned side by side, so the longest wait counts and not the sum:
        // waits of 10 and 30 seconds give 30.
        if (missing > 0) seconds = std::max(seconds, (missing / incomePerSec.GetField(field)).ToDouble());
    }
    return seconds;
}

BigNumber AutoHelper::DivideAndGetMost(const Cry& numerator, const Cry& denominator, double denomBase) {
    BigNumber most;
    for (Cry::FieldSelector field : Cry::FIELDS) {
        BigNumber amount = numerator.GetField(field);
        if (amount == 0 || field == Cry::FieldSelector::H) continue;
        BigNumber divisor = denominator.GetField(field) + denomBase;
        if (divisor != 0) most = Max(most, amount / divisor);
    }
    return most;
}

bool AutoHelper::LessThanProportional(const Cry& baseVal, const Cry& val, const Cry& incomePerSec) {
    // Added to each income, so that a currency without any isn't skipped as a divisor of 0, which
    // would make its price look free. A price of 5 without income counts as about 5000 seconds.
    constexpr double LEAST_INCOME = 0.001f;
    return DivideAndGetMost(val, incomePerSec, LEAST_INCOME) < DivideAndGetMost(baseVal, incomePerSec, LEAST_INCOME);
}

bool AutoHelper::CostMatchesCurrency(const ItemInfo& info, CurrencyType currency) {
    using enum CurrencyType;
    constexpr std::array SOLD_FOR = {ZEZ, IDEA, PREMIUM, ENTROPYBIT, IDEABIT};
    return std::ranges::count(SOLD_FOR, currency) > 0 && info.cost().GetField(SlotOf(currency)) > 0;
}

bool IsOpenInTree(const ItemInfo& item) {
    return !item.locked() && item.MetSimScoreRequirement() && !PreventFutureGateUnlock(item);
}

static const ItemInfoMatcher itemsOfTheTree([](const ItemInfo& item) {
    return item.origin == SimulationOrigin::MainSimulation && item.IsSoldInTree();
});

ItemInfo* GetSuggestedPurchase(const ItemInfo* bought) {
    static const ItemInfoMatcher bars([](const ItemInfo& item) { return item.nodeType == NodeType::PROGRESS_BAR; });
    Cry income = Calculator::IncomePerSecond();
    ItemInfo* best = nullptr;
    Cry lowest;
    for (ItemInfo* item : GameScene::IsMainSim() ? itemsOfTheTree : bars) {
        if (item->owned() >= 1 || !IsOpenInTree(*item) || NeedsMissionUnlock(*item)) continue;
        // What `bought` leads to wins at once, whatever it costs and whatever was found before.
        if (bought && std::ranges::find(item->required, bought->type, &Req::id) != item->required.end()) return item;
        Cry cost = item->cost();
        // The comparison is strict, so of two equal waits the earlier item stays.
        if (!best || AutoHelper::LessThanProportional(lowest, cost, income)) best = item, lowest = cost;
    }
    return best;
}

}   // namespace game
