#include "economy/IncomeForecast.h"

#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "economy/PurchaseAdvice.h"
#include "economy/ScaleDown.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// Factors for entropy and ideas; none as long as no upgrade changes either.
using Factors = std::optional<Cry>;
constexpr Cry UNCHANGED(1, 1, 0, 0, 0, 0, 0, 0);

Cry& Begun(Factors& factors) { return factors ? *factors : factors.emplace(UNCHANGED); }

bool IsResearch(const ItemInfo& item) {
    return item.category == CategoryType::RESEARCH || item.category == CategoryType::RESEARCH_TECH;
}

// An upgrade that no tree has counts as not bought.
const ItemInfo* IfBought(const ItemInfo* boost) {
    return boost && boost->OwnsAnyAmountOf() && !boost->effects.empty() ? boost : nullptr;
}
const ItemInfo* IfBought(const ItemInCode& boost) { return IfBought(boost.OrNull()); }

BigNumber FactorOf(const ItemInfo& boost) { return 1 + boost.effects[0].production * boost.owned(); }
// The forecast counts like the upgrades themselves: after the conversion of an old save, they see more generators.
BigNumber Count(Counter counter) { return upgradeStats().variables().ForEntropy()[counter]; }

const ItemInfo* CapacitorOf(Garden garden) {
    static const std::array CAPACITORS = {&"a_boost_2"_item, &"a_boost_3"_item, &"a_boost_4"_item,
                                          &"a_boost_5"_item, &"a_boost_6"_item, &"a_boost_7"_item};
    return IfBought(*CAPACITORS[size_t(garden)]);
}

BigNumber ConvergenceStep(const ItemInfo& convergence) {
    auto at = [&](BigNumber levels) {
        return Round(Pow(BigNumber(1 + convergence.effects[0].production), ScaleDownFunction(levels)), 2);
    };
    return at(Count(Counter::ancientLevels) + 1) - at(Count(Counter::ancientLevels));
}

Factors ThroughLevels(const ItemInfo& generator, int count, const Cry& income) {
    auto boostBy = [count](const ItemInfo& boost, Counter counter) {
        return IncomeForecast::CalculateScaledBoostFromLevel(boost, count, Count(counter));
    };
    Factors factors;
    const ItemInfo* ideas = IfBought("a_boost_1"_item);
    if (ideas && generator.baseIncomeRate.b > 0)
        Begun(factors).a *= income.a * boostBy(*ideas, Counter::ideaGenerators);

    std::optional<Garden> garden = GardenOf(generator);
    const ItemInfo* capacitor = garden ? CapacitorOf(*garden) : nullptr;
    if (!capacitor) return factors;
    BigNumber boost = boostBy(*capacitor, Counter(*garden));
    BigNumber& entropy = Begun(factors).a;
    entropy = garden == Garden::Primordial ? entropy + boost : entropy * boost;
    if (garden != Garden::Ancient) return factors;
    if (const ItemInfo* convergence = IfBought(ItemInfo::FindItemOrNull("a_civ_convergence")))
        factors->b *= ConvergenceStep(*convergence);
    return factors;
}

Factors ThroughResearch(int count) {
    auto stepOf = [count](const ItemInfo& boost) {
        BigNumber bought = Count(Counter::research);
        return Pow(FactorOf(boost), ScaleDownFunction(bought + count)) -
               Pow(FactorOf(boost), ScaleDownFunction(bought));
    };
    Factors factors;
    if (const ItemInfo* entropy = IfBought("a_flemmings_law"_item)) Begun(factors).a *= stepOf(*entropy);
    if (const ItemInfo* ideas = IfBought("a_crystos_codex"_item)) Begun(factors).b *= stepOf(*ideas);
    return factors;
}

}   // namespace

Cry IncomeForecast::CalculateProdIncrease(const ItemInfo& info, int count) const {
    Cry growth = GetValueFromAscension(info, count);
    if (info.IsGenerator()) {
        info.incomeRate();   // brings the multiplier up to date, also of one that isn't owned yet
        return growth + info.incomeIncreaseBackground(count);
    }
    for (const Effect& effect : info.effects) growth += ValueOf(effect);
    return growth;
}

Cry IncomeForecast::ValueOf(const Effect& effect) const {
    double byTaps = effect.production * tapsPerSecond;
    if (effect.id == "effect_zez_offer"_id) return Cry::MakeA(byTaps);
    if (effect.id == "effect_idea_tap"_id) return Cry::MakeB(byTaps);
    if (effect.id == "effect_zez_tap_precent"_id) return Cry::MakeA(Calculator::CalculateAddedIncome(byTaps).a);
    if (effect.id == "effect_idea_tap_precent"_id) return Cry::MakeB(Calculator::CalculateAddedIncome(byTaps).b);
    const ItemInfo* target = ItemInfo::FindItemOrNull(effect.id);
    return target && target->OwnsAnyAmountOf() ? target->incomeRate() * double(effect.production) : Cry();
}

Cry IncomeForecast::GetValueFromAscension(const ItemInfo& item, int count) const {
    Factors factors;
    if (item.category == CategoryType::UPGRADE) factors = ThroughLevels(item, count, currentIncomePerSecond);
    else if (IsResearch(item)) factors = ThroughResearch(count);
    return factors ? *factors * currentIncomePerSecond : Cry();
}

BigNumber IncomeForecast::CalculateScaledBoostFromLevel(const ItemInfo& boost, int count, BigNumber genCount) {
    auto factorAt = [&](BigNumber levels) {
        return Pow(FactorOf(boost), Max(Floor(levels / Calculator::CAPACITOR_STEP), 0));
    };
    return Round(factorAt(genCount + count) - factorAt(genCount), 3);
}

BigNumber IncomeForecast::CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count,
                                              double time) const {
    return AutoHelper::GetMost(CalculateProdIncrease(info, count) / incomePerSec) / std::max(time, 1.0);
}

float IncomeForecast::CalculateEfficiency(const ItemInfo& info, const Cry& incomePerSec, int count,
                                          const Cry& cost) const {
    BigNumber efficiency = AutoHelper::GetMost(CalculateProdIncrease(info, count) / incomePerSec / cost);
    return float(efficiency.ToDouble()) + (IsResearch(info) ? unownedModifier : 0);
}

}   // namespace game
