/*
 * Picks the next purchase for automated play from the items of the main tree. OptimalNext,
 * BuySecondary and AffordableNow each put their wishes into a Search and hand it to Scan, where
 * Consider prices an item and IsBetter compares it with the best so far. The outcome also depends
 * on simTime, simMode, maxTime and lastTarget, which none of these functions set, so they must be
 * up to date before a choice is asked for. MaxOutGens stands apart: it buys directly with a share
 * of the bank.
 */
#include "tuning/rules/autosim/TreeAdvisor.h"

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"

namespace game {

using enum CategoryType;

namespace {

constexpr double LONGEST_WAIT = 3600;

bool IsOnItemList(const ItemInfo& item) {
    return item.origin == SimulationOrigin::MainSimulation && item.IsSoldInTree() && !item.type.starts_with("d_");
}

const ItemInfoMatcher& ItemList() {
    static const ItemInfoMatcher items(IsOnItemList);
    return items;
}

// Generators are bought up to round numbers, which grow with what is owned.
int CountToRoundNumber(const ItemInfo& item, int count) {
    struct Limit {
        int limit, value;
    };
    constexpr Limit LIMITS[] = {{15, 1}, {50, 5}, {100, 25}, {1000, 50}, {std::numeric_limits<int>::max(), 100}};
    int owned = item.OwnedInt();
    int step = std::ranges::find_if(LIMITS, [&](const Limit& range) { return owned < range.limit; })->value;
    // The step follows from what is owned now. With 47 owned and a count of 1, the step is 5 and
    // the result 3, which makes 50; with 50 owned the step is 25 and the result 25.
    return (owned + count + step - 1) / step * step - owned;
}

// Seconds to earn the whole price; 0 if the bank can pay. Infinite when the bank lacks a currency that has no income.
double WaitFor(const Cry& cost, const Cry& income) {
    const Cry& bank = Calculator::bank();
    if (cost <= bank) return 0;
    auto neverComes = [&](Cry::FieldSelector field) {
        return income.GetField(field) == 0 && cost.GetField(field) > bank.GetField(field);
    };
    if (std::ranges::any_of(Cry::FIELDS, neverComes)) return std::numeric_limits<double>::infinity();
    // The bank isn't subtracted: with 90 in the bank, a price of 100 and an income of 10 a second,
    // the wait is 10 seconds and not 1.
    return std::ceil(TreeAdvisor::CalculateTimeTo(cost, income));
}

bool HasGate(const ItemInfo& item) {
    return item.HasSimLevelReq() || item.HasDinoRankRequirement() || item.HasBeyondRankRequirement();
}

void PassGatesOf(const ItemInfoMatcher& items) {
    for (ItemInfo* item : items) {
        if (item->OwnsAnyAmountOf() || !IsOpenInTree(*item)) continue;
        if (item->MetDinoRankRequirement() && item->MetBeyondRankRequirement()) TryUnlock(*item);
    }
}

}   // namespace

void PassOpenGates() {
    static const ItemInfoMatcher gated([](const ItemInfo& item) { return IsOnItemList(item) && HasGate(item); });
    PassGatesOf(gated);
}

void CheckGlitches() {
    static const ItemInfoMatcher glitches([](const ItemInfo& item) {
        return item.origin == SimulationOrigin::MainSimulation && item.category == GLITCH && HasGate(item);
    });
    PassGatesOf(glitches);
}

struct TreeAdvisor::Search {
    Cry income;
    Cry minImprovement{};   // what a purchase of old generators should add at least
    // Finite on purpose of the test in Consider: an infinite wait from WaitFor exceeds even this
    // default, so what can never be paid for is left out.
    double longestWait = std::numeric_limits<float>::max();
    std::optional<Cry::FieldSelector> without{};
    bool isForNewThings = false;
};

PotentialPurchase TreeAdvisor::OptimalNext(const Cry& income, std::optional<Cry::FieldSelector> without) {
    PotentialPurchase next;
    if (settings.persona == PersonaDefaults::Casual)
        next = Scan({.income = income, .longestWait = LONGEST_WAIT, .isForNewThings = true});
    // A find can lie beyond the limit only in an absence, where Consider ignores longestWait. It
    // then enters the second scan as the one to beat.
    if (!next || next.time > LONGEST_WAIT)
        next = Scan({.income = income, .minImprovement = income * settings.minImprovementThreshold, .without = without},
                    next);
    // Where only old generators are left, a purchase that is hardly felt is better than none.
    if (!next && !without) next = Scan({.income = income});
    consecutiveTarget = next && next.isConsecutive ? consecutiveTarget + 1 : 0;
    return next;
}

Cry::FieldSelector TreeAdvisor::CurrencyOf(const PotentialPurchase& purchase) {
    return purchase.cost.a > 0 ? Cry::FieldSelector::A : Cry::FieldSelector::B;
}

PotentialPurchase TreeAdvisor::BuySecondary(const PotentialPurchase& main, const Cry& income) const {
    // The wait for the main purchase is the limit, so the second one is payable no later. Leaving
    // out the main currency keeps it from using up the savings.
    return Scan({.income = income,
                 .minImprovement = income * settings.secondaryImprovementThreshold,
                 .longestWait = main.time,
                 .without = CurrencyOf(main)});
}

PotentialPurchase TreeAdvisor::AffordableNow(const Cry& income) const {
    return Scan({.income = income, .longestWait = 0});
}

double TreeAdvisor::CalculateTimeTo(const Cry& cost, const Cry& income) {
    return AutoHelper::DivideAndGetMost(cost, income).ToDouble();
}

bool TreeAdvisor::IsUnowned(const ItemInfo& item) {
    constexpr int FIRST_GENERATORS = 15;
    // A generator counts as new until 15 are owned, other items until the first. An item that
    // requires nothing never counts as new.
    return item.owned() < (item.IsGenerator() ? FIRST_GENERATORS : 1) && !item.required.empty() && !item.locked();
}

PotentialPurchase TreeAdvisor::Scan(const Search& search, PotentialPurchase best) const {
    // Done before the loop, so that an item unlocked by it can be chosen in this same scan.
    PassOpenGates();
    for (ItemInfo* item : ItemList()) {
        if ((item->OwnsAnyAmountOf() && !item->IsGenerator()) || !IsOpenInTree(*item)) continue;
        if (!search.isForNewThings || IsUnowned(*item)) best = GetBetterItem(*item, best, search);
    }
    return best;
}

PotentialPurchase TreeAdvisor::GetBetterItem(ItemInfo& newItem, const PotentialPurchase& old,
                                             const Search& search) const {
    bool isSame = newItem.type == lastTarget;
    // A target chosen too often in a row gives way to whatever was found before it. With nothing
    // found yet it is still considered, so it can be bought when there is no alternative.
    if (old && isSame && consecutiveTarget >= settings.consecutiveMax) return old;
    PotentialPurchase next = Consider(newItem, search);
    if (!next || (old && !IsBetter(next, old, search.income))) return old;
    next.isConsecutive = old ? old.isConsecutive : isSame;
    return next;
}

PotentialPurchase TreeAdvisor::Consider(ItemInfo& item, const Search& search) const {
    if (search.without && item.baseCost.GetField(*search.without) > 0) return {};
    std::optional<int> count = CountFor(item, search);
    if (!count) return {};
    PotentialPurchase purchase{
        .target = &item, .count = *count, .cost = count == 1 ? item.cost() : item.CostOrderBackground(*count)};
    if (purchase.cost.a.IsNaN()) return {};

    purchase.time = WaitFor(purchase.cost, search.income);
    bool isAbsence = simMode == AutoMode::OFFLINE;
    // Negated so that a wait that is NaN is refused as well.
    if (!(purchase.time <= (isAbsence ? std::numeric_limits<float>::max() : search.longestWait))) return {};
    if ((isAbsence && maxTime && simTime > *maxTime) || (filter && !filter(purchase))) return {};
    if (settings.mode == PurchaseMode::Optimal) {
        purchase.efficiency = Forecast().CalculateEfficiency(item, search.income, *count, purchase.time + 1) *
                              GetYAxisPriorityMultiplier(item);
    }
    return purchase;
}

// How many to buy at once. One more of an old generator changes little, so it takes as many as raise the income
// noticeably; none if that is out of reach.
std::optional<int> TreeAdvisor::CountFor(const ItemInfo& item, const Search& search) const {
    constexpr int STEP = 5, MOST = 500, MANY = 75;
    if (!item.IsGenerator() || !item.OwnsAnyAmountOf()) return 1;
    int count = 1;
    if (simTime > settings.startMinImproveAt && !search.minImprovement.IsZero()) {
        Cry gain = Forecast().CalculateProdIncrease(item, 1);
        if (gain <= search.minImprovement) {
            // Rounded to a multiple of 5: if 100 is needed and one generator adds 7, then 14.3 / 5
            // rounds to 3 and the count is 15.
            double needed = Round(AutoHelper::DivideAndGetMost(search.minImprovement, gain) / STEP).ToDouble() * STEP;
            // Being negated, this also refuses NaN, which must not reach the conversion to int.
            if (!(needed >= 1 && needed <= MOST)) return {};
            count = int(needed);
        }
    }
    // With 80 owned, a count of 1 becomes 20, to reach 100.
    return item.OwnedInt() > MANY ? CountToRoundNumber(item, count) : count;
}

bool TreeAdvisor::IsBetter(const PotentialPurchase& next, const PotentialPurchase& old, const Cry& income) const {
    int lead = GetPriorityBase(*next.target) - GetPriorityBase(*old.target);
    // Priority counts only for what can be paid for within an hour. An item of priority 10 that
    // takes two hours doesn't displace one of priority 2 by rank, but must win by the comparisons
    // below.
    if (lead < 0 && old.time < LONGEST_WAIT) return false;
    if ((lead > 0 && next.time < LONGEST_WAIT) || next.target->type == settings.startAt) return true;

    if (next.efficiency != 0 && old.efficiency != 0) {
        bool isBetter = next.efficiency > old.efficiency;
        // If both are owned already, efficiency settles it. If one is new, a less efficient
        // candidate isn't rejected yet and goes on to the comparison of prices.
        if (isBetter || (next.target->OwnsAnyAmountOf() && old.target->OwnsAnyAmountOf()))
            return next.count == 1 || old.count == 1 ? next.indEff() > old.indEff() : isBetter;
    }
    return AutoHelper::LessThanProportional(old.cost, next.cost, income);
}

int TreeAdvisor::GetPriorityBase(const ItemInfo& info) {
    struct KeyItem {
        const ItemInCode& item;
        int priority;
        bool isOnlyWhenNew = false;
    };
    static const KeyItem KEY_ITEMS[] = {{"tech_singularity"_item, 10}, {"item_brain"_item, 5},
                                        {"item_brain_25"_item, 5},     {"item_brain_50"_item, 5},
                                        {"item_brain_100"_item, 5},    {"item_mammal"_item, 3, true},
                                        {"item_humen"_item, 3, true},  {"item_lizard"_item, 3, true}};
    for (const KeyItem& key : KEY_ITEMS)
        if (key.item.OrNull() == &info && !(key.isOnlyWhenNew && info.OwnsAnyAmountOf())) return key.priority;
    return info.category == UPGRADE_TECH || info.category == RESEARCH_TECH ? 2 : 1;
}

double TreeAdvisor::GetYAxisPriorityMultiplier(const ItemInfo& item) const {
    if (settings.yAxisPriorityWeight == 0 || item.OwnsAnyAmountOf()) return 1;
    auto [lowest, highest] = std::ranges::minmax(ItemList(), {}, [](const ItemInfo* each) { return each->position.y; });
    double range = highest->position.y - lowest->position.y;
    if (!(range > 0)) return 1;
    // With a weight of 0.5, an item halfway up the range gets 1.25. The lower bound matters for
    // negative weights: at -2 the top would get -1, and a product of zero or less would upset the
    // comparison in IsBetter.
    return std::max(0.01, 1 + settings.yAxisPriorityWeight * (item.position.y - lowest->position.y) / range);
}

void TreeAdvisor::MaxOutGens(double percent, bool reverse) {
    constexpr int FEW = 5, MOST_PASSES = 100;
    std::vector<ItemInfo*> gens;
    std::ranges::copy_if(ItemList(), std::back_inserter(gens),
                         [](const ItemInfo* item) { return item->IsGenerator() && item->owned() > FEW; });
    std::ranges::stable_sort(gens, {}, [](const ItemInfo* item) {
        // The filter above lets through only generators with more than 5 owned, so this never
        // divides by zero.
        Cry each = item->incomeRate() / item->owned();
        // Income in b decides, and a only breaks ties. The added 1 keeps the logarithm defined for
        // an income of zero.
        return std::pair(Log10(each.b + 1), Log10(each.a + 1));
    });
    if (reverse) std::ranges::reverse(gens);

    Cry budget = Calculator::bank() * percent;
    bool hasBought = true;
    // Each pass offers every generator one step to its next round number, computed anew as the
    // stock grows. The exchange clears the flag, so the loop ends after a pass that bought
    // nothing.
    for (int pass = 0; pass < MOST_PASSES && std::exchange(hasBought, false); ++pass) {
        for (ItemInfo* item : gens) {
            int count = CountToRoundNumber(*item, 1);
            Cry cost = item->CostOrderBackground(count);
            if (!(cost <= budget)) continue;
            // Taken off even if the purchase fails, so the budget stays an upper limit.
            budget -= cost;
            hasBought |= Calculator::BuyItem({.item = item, .count = count, .inBackground = true});
        }
    }
}

}   // namespace game
