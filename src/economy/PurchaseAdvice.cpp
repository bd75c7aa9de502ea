#include "economy/PurchaseAdvice.h"

#include "economy/Calculator.h"
#include "economy/IncomeForecast.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"

namespace game {

using enum CategoryType;

namespace {

// Everything that the main tree sells.
const ItemInfoMatcher& ItemsOfTheTree() {
    static const ItemInfoMatcher items(
        [](const ItemInfo& item) { return item.origin == SimulationOrigin::MainSimulation && item.IsSoldInTree(); });
    return items;
}

bool IsOpen(const ItemInfo& item) {
    return !item.locked() && item.MetSimScoreRequirement() && !PreventFutureGateUnlock(item);
}

// Some items open whole parts of the tree: they are bought before what only pays well.
int GetPriorityBase(const ItemInfo& item) {
    static const std::map<std::string, int, std::less<>> KEY_ITEMS = {{"tech_singularity"_id, 10},
                                                                      {"item_brain"_id, 5},
                                                                      {"item_brain_25"_id, 5},
                                                                      {"item_brain_50"_id, 5},
                                                                      {"item_brain_100"_id, 5}};
    static const std::set<std::string, std::less<>> KEY_WHEN_NEW = {"item_mammal"_id, "item_humen"_id,
                                                                    "item_lizard"_id};
    if (auto key = KEY_ITEMS.find(item.type); key != KEY_ITEMS.end()) return key->second;
    if (!item.OwnsAnyAmountOf() && KEY_WHEN_NEW.contains(item.type)) return 3;
    return item.category == UPGRADE_TECH || item.category == RESEARCH_TECH ? 2 : 1;
}

// Generators are bought up to round numbers, which grow with what is owned.
int CountToRoundNumber(const ItemInfo& item, int count) {
    struct Step {
        int below, step;
    };
    constexpr std::array STEPS = {Step{100, 25}, Step{1000, 50}, Step{std::numeric_limits<int>::max(), 100}};
    int owned = item.OwnedInt();
    if (owned <= 75) return count;
    int step = std::ranges::find_if(STEPS, [&](const Step& range) { return owned < range.below; })->step;
    return (owned + count + step - 1) / step * step - owned;
}

}   // namespace

double SecondsToEarn(const Cry& amount, const Cry& incomePerSec) {
    double seconds = 0;
    for (Cry::FieldSelector field : Cry::FIELDS) {
        BigNumber missing = amount.GetField(field);
        if (missing > 0) seconds = std::max(seconds, (missing / incomePerSec.GetField(field)).ToDouble());
    }
    return seconds;
}

bool LessThanProportional(const Cry& baseVal, const Cry& val, const Cry& incomePerSec) {
    constexpr double LEAST = 0.001f;
    Cry income = incomePerSec + Cry(LEAST, LEAST, LEAST, LEAST, LEAST, LEAST, LEAST, LEAST);
    return SecondsToEarn(val, income) < SecondsToEarn(baseVal, income);
}

ItemInfo* GetSuggestedPurchase(const ItemInfo* bought) {
    Cry income = Calculator::IncomePerSecond();
    ItemInfo* best = nullptr;
    Cry lowest;
    for (ItemInfo* item : ItemsOfTheTree()) {
        if (item->owned() >= 1 || !IsOpen(*item)) continue;
        if (bought && std::ranges::find(item->required, bought->type, &Req::id) != item->required.end()) return item;
        Cry cost = item->cost();
        if (!best || LessThanProportional(lowest, cost, income)) best = item, lowest = cost;
    }
    return best;
}

void PassOpenGates() {
    static const ItemInfoMatcher nodes([](const ItemInfo& item) {
        return item.origin == SimulationOrigin::MainSimulation && (item.category == GLITCH || item.IsSoldInTree());
    });
    for (ItemInfo* item : nodes) {
        bool isOpen = IsOpen(*item) && item->MetDinoRankRequirement() && item->MetBeyondRankRequirement();
        if (isOpen && !item->OwnsAnyAmountOf()) TryUnlock(*item);
    }
}

// --- TreeAdvisor

struct TreeAdvisor::Search {
    Cry income;
    double minImprovement = 0;   // what a purchase should add at least, as a part of the income
    double longestWait = std::numeric_limits<double>::infinity();
    std::optional<Cry::FieldSelector> without;
};

PotentialPurchase TreeAdvisor::OptimalNext(const Cry& incomePerSec, std::optional<Cry::FieldSelector> without) {
    PotentialPurchase next = Find({.income = incomePerSec, .minImprovement = 0.05, .without = without});
    timesInARow = next && lastTarget.Get() == next.target ? timesInARow + 1 : 0;
    lastTarget = next.target;
    return next;
}

PotentialPurchase TreeAdvisor::BuySecondary(const PotentialPurchase& main, const Cry& incomePerSec) const {
    auto paidByMain = main.cost.a > 0 ? Cry::FieldSelector::A : Cry::FieldSelector::B;
    return Find({.income = incomePerSec, .minImprovement = 0.01, .longestWait = main.time, .without = paidByMain});
}

PotentialPurchase TreeAdvisor::AffordableNow(const Cry& incomePerSec) const {
    return Find({.income = incomePerSec, .longestWait = 0});
}

PotentialPurchase TreeAdvisor::Find(const Search& search) const {
    PotentialPurchase best;
    for (ItemInfo* item : ItemsOfTheTree()) {
        if ((item->OwnsAnyAmountOf() && !item->IsGenerator()) || !IsOpen(*item)) continue;
        if (timesInARow >= consecutiveMax && lastTarget.Get() == item) continue;
        PotentialPurchase next = Consider(*item, search);
        if (next && (!best || IsBetter(next, best, search))) best = next;
    }
    return best;
}

PotentialPurchase TreeAdvisor::Consider(ItemInfo& item, const Search& search) const {
    PotentialPurchase purchase{.target = &item, .cost = item.cost()};
    if (search.without && purchase.cost.GetField(*search.without) > 0) return {};

    Cry increase = CalculateProdIncrease(item, tapsPerSecond);
    if (item.IsGenerator() && item.OwnsAnyAmountOf()) {
        // One more of an old generator changes little: it takes as many as are felt.
        constexpr double AN_HOUR = 3600;
        Cry enough = search.income * search.minImprovement;
        if (secondsPlayed > AN_HOUR && !enough.IsZero() && increase <= enough) {
            double needed = std::round(SecondsToEarn(enough, increase) / 5) * 5;
            if (!(needed >= 1 && needed <= 500)) return {};
            purchase.count = int(needed);
        }
        purchase.count = CountToRoundNumber(item, purchase.count);
        if (purchase.count > 1) purchase.cost = item.costOrder(purchase.count);
    }

    purchase.time = purchase.cost <= Calculator::bank()
                        ? 0
                        : std::ceil(SecondsToEarn(purchase.cost - Calculator::bank(), search.income));
    if (!std::isfinite(purchase.time) || purchase.time > search.longestWait) return {};
    if (mode == Mode::Optimal) {
        Cry growth = increase * purchase.count / search.income;
        purchase.efficiency = Cry::SelectSingleMax(growth).value / (purchase.time + 1) * HeightFactor(item);
    }
    return purchase;
}

bool TreeAdvisor::IsBetter(const PotentialPurchase& next, const PotentialPurchase& best, const Search& search) const {
    constexpr double SOON = 3600;
    int nextPriority = GetPriorityBase(*next.target), bestPriority = GetPriorityBase(*best.target);
    if (nextPriority < bestPriority && best.time < SOON) return false;
    if (nextPriority > bestPriority && next.time < SOON) return true;

    if (next.efficiency > 0 && best.efficiency > 0) {
        bool isBetter = next.efficiency > best.efficiency;
        bool areOld = next.target->OwnsAnyAmountOf() && best.target->OwnsAnyAmountOf();
        if ((isBetter || areOld) && (next.count == 1 || best.count == 1))
            return next.EfficiencyOfOne() > best.EfficiencyOfOne();
        if (isBetter || areOld) return isBetter;
    }
    return LessThanProportional(best.cost, next.cost, search.income);
}

float TreeAdvisor::HeightFactor(const ItemInfo& item) const {
    if (yAxisPriorityWeight == 0 || item.OwnsAnyAmountOf()) return 1;
    auto [lowest, highest] =
        std::ranges::minmax(ItemsOfTheTree(), {}, [](const ItemInfo* other) { return other->position.y; });
    float range = float(highest->position.y - lowest->position.y);
    if (!(range > 0)) return 1;
    return std::max(0.01f, 1 + yAxisPriorityWeight * float(item.position.y - lowest->position.y) / range);
}

}   // namespace game
