/*
 * Picks the next upgrade to buy for the reality engine, or none. `GetPotentialPurchase` walks once
 * through the candidates and keeps the best so far, which each later one challenges through
 * `ChooseOverNode`. Depending on the mode, the lower cost decides, or a chain of rules: the stack
 * limit, then the caller's priority function, then the cost relative to the bank. `ContextOf`
 * gathers what the priority function may judge by, including the rank of a garden among its
 * neighbours.
 */
#include "economy/RealityEngineAdvice.h"

#include "economy/Garden.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "items/ItemSearches.h"

namespace game {

namespace {

// Upgrades that come by themselves.
constexpr const char* IGNORED[] = {"sim_score_entropy"_id, "sim_score_ideas"_id, "rebirth_simspeed"_id,
                                   "a_nanobot_side_sim_enabled"_id};
// Without these two upgrades the reality engine makes nothing.
constexpr const char* FIRST[] = {"a_ideabit_compiler"_id, "a_ascension"_id};

template <size_t SIZE>
bool IsOneOf(const ItemInfo& item, const char* const (&ids)[SIZE]) {
    return std::ranges::find(ids, item.type) != std::end(ids);
}

const ItemInfoMatcher& Upgrades() {
    static const ItemInfoMatcher upgrades([](const ItemInfo& item) {
        return item.category == CategoryType::ASCENSION && item.nodeType == NodeType::BASE && !IsOneOf(item, IGNORED);
    });
    return upgrades;
}

bool CanBeHad(const ItemInfo& item) {
    // Needs at least one owned, so an upgrade that the player lacks never counts as complete,
    // whatever its stack size.
    bool isComplete = item.OwnsAnyAmountOf() && item.owned() >= item.StackSize();
    return !isComplete && !item.locked() && HasPrimaryLockRequirement(item);
}

int PowersOfTen(double value) {
    // 2500 gives 3 and 0.05 gives -2. Zero has no logarithm and gets a very low number instead,
    // halved so that the difference of two results can't overflow an int.
    return value > 0 ? int(std::floor(std::log10(value))) : std::numeric_limits<int>::min() / 2;
}

// A garden counts with what it has now, or had at the last reboot if that was more.
BigNumber Standing(BigNumber now, const char* lastReboot) {
    const ItemInfo* before = ItemInfo::FindItemOrNull(lastReboot);
    return before ? Max(now, before->BigOwned()) : now;
}

}   // namespace

PotentialPurchase RealityEngineAdvisor::GetPotentialPurchase(const Question& question) const {
    PotentialPurchase best;
    for (ItemInfo* item : Upgrades()) {
        if (!CanBeHad(*item) || (question.filter && !question.filter(*item))) continue;
        // ZEZ means that any currency will do.
        if (question.currency != CurrencyType::ZEZ && !AutoHelper::CostMatchesCurrency(*item, question.currency))
            continue;
        PotentialPurchase next{.target = item, .cost = item->cost(), .efficiency = 1};
        // Guards only the first candidate; later ones have their cost checked in `ChooseOverNode`,
        // against the bank that the question brings.
        if (!best && !question.anyCost && !(next.cost <= Calculator::bank())) continue;
        if (IsOneOf(*item, FIRST)) return next;
        // The upgrade named as the start takes the lead without a comparison, but those after it
        // can still replace it.
        if (!best || item->type == question.start || ChooseOverNode(next, best, question)) best = next;
    }
    return best;
}

// Cheaper means less in every currency, also in those that neither costs: so the first that can be paid stays.
bool RealityEngineAdvisor::ChooseOverNode(const PotentialPurchase& next, const PotentialPurchase& best,
                                          const Question& question) const {
    if (mode == Mode::Cheapest) return next.cost < best.cost;
    return (question.anyCost || next.cost <= question.bank) && IsPreferredNode(next, best);
}

bool RealityEngineAdvisor::IsPreferredNode(const PotentialPurchase& next, const PotentialPurchase& best) const {
    const ItemInfo &item = *next.target, &old = *best.target;
    if (!item.effects.empty() && !old.effects.empty()) {
        if (stackPriorityLimit) {
            // With a limit of 5, an upgrade owned 6 times gives way to one owned 5 times, before
            // any priority is asked. If both are on the same side of the limit, this decides
            // nothing.
            bool isMany = item.OwnedInt() > *stackPriorityLimit, areMany = old.OwnedInt() > *stackPriorityLimit;
            if (isMany != areMany) return areMany;
        }
        // The higher number wins. A tie, or no priority function at all, leaves the choice to the
        // cost.
        int lead = priority ? priority(ContextOf(item)) - priority(ContextOf(old)) : 0;
        if (lead != 0) return lead > 0;
    }
    // The bank stands in for an income: what costs a smaller part of it is cheaper.
    return AutoHelper::LessThanProportional(best.cost, next.cost, Calculator::bank());
}

PriorityContext RealityEngineAdvisor::ContextOf(const ItemInfo& item) const {
    PriorityContext context{.itemId = item.type, .owned = item.OwnedInt()};
    if (!item.effects.empty()) {
        const Effect& effect = item.effects[0];
        context.hasEffect = true;
        context.effectType = effect.type;
        context.effectId = effect.id;
        context.production = effect.production;
        context.isTimeBased = effect.id == "effect_increase_over_time"_id;
        context.gardenRank = GardenRank(effect.type);
    }
    Cry cost = item.cost();
    const Cry& bank = Calculator::bank();
    // The distance in powers of ten: a bank of 5000 and a cost of 20 give 3 - 1 = 2. It is
    // negative when the cost has the higher power. The g slot is looked at only if the item costs
    // no d.
    if (cost.d > 0) context.oomsDiff = PowersOfTen(bank.d) - PowersOfTen(cost.d);
    else if (cost.g > 0) context.oomsDiff = PowersOfTen(bank.g) - PowersOfTen(cost.g);
    return context;
}

int RealityEngineAdvisor::GardenRank(EffectMetaType type) const {
    if (type < EffectMetaType::MULT_BY_PRIMORDIAL_GENS || type > EffectMetaType::MULT_BY_FUTURE_GENS) return 0;
    // Gardens are ranked in groups of three, so garden 4 is compared with 3 and 5. This needs the
    // effect types, the counters, the gardens and both lists of statistics to keep the same order.
    size_t garden = size_t(type) - size_t(EffectMetaType::MULT_BY_PRIMORDIAL_GENS), first = garden / 3 * 3;

    std::array<BigNumber, 3> levels, incomes;
    BigNumber allLevels, allIncome;
    for (size_t i = 0; i < 3; ++i) {
        // Stores the garden's own value and adds it to the group's sum in one step.
        allLevels += levels[i] =
            Standing(upgradeStats().variables()[Counter(first + i)], ItemDefs::LastRebootGardenLevelStats[first + i]);
        allIncome += incomes[i] = Standing(Calculator::GardenIncomePerSecond(Garden(first + i)),
                                           ItemDefs::LastRebootGardenIncomeStats[first + i]);
    }
    // Turns levels and incomes into parts of the group's sum, so that the two can be weighed
    // against each other. An empty group gives 0 instead of a division by zero.
    auto share = [](BigNumber part, BigNumber whole) { return whole > 0 ? (part / whole).ToDouble() : 0; };
    auto score = [&](size_t i) {
        return share(levels[i], allLevels) * gardenLevelsWeight + share(incomes[i], allIncome) * gardenIncomeWeight;
    };
    double own = score(garden - first);
    // One more than the number of gardens with a better score, so 1 is the best and equals share a
    // rank: scores of 0.4, 0.4 and 0.2 give 1, 1 and 3. A garden without a score gets 0, like an
    // effect that belongs to no garden.
    return own <= 0 ? 0 : 1 + (score(0) > own) + (score(1) > own) + (score(2) > own);
}

}   // namespace game
