#include "economy/IncomeForecast.h"

#include "economy/Calculator.h"
#include "economy/Garden.h"
#include "economy/TapIncome.h"
#include "economy/UpgradeStatsManager.h"

namespace game {

namespace {

// The part of the income that a factor multiplies.
Cry IncomeUnder(Stat stat) {
    Cry income = Calculator::CalculateAddedIncome(1);
    auto garden = [](Garden garden) {
        BigNumber part = Calculator::GardenIncomePerSecond(garden);
        return EarnsIdeas(garden) ? Cry::MakeB(part) : Cry::MakeA(part);
    };
    switch (stat) {
        case Stat::entropyMultiplier: return Cry::MakeA(income.a);
        case Stat::ideaMultiplier: return Cry::MakeB(income.b);
        case Stat::SimulationSpeed: return income;
        case Stat::primordialSoupMultiplier: return garden(Garden::Primordial);
        case Stat::oceanMultiplier: return garden(Garden::Ocean);
        case Stat::landMultiplier: return garden(Garden::Land);
        case Stat::ancientMultiplier: return garden(Garden::Ancient);
        case Stat::modernMultiplier: return garden(Garden::Modern);
        case Stat::futureMultiplier: return garden(Garden::Future);
        default: return {};
    }
}

// What upgrades add for one more of what a counter counts. It holds for all items, until incomes change.
const Cry& WorthOfOne(Counter counter) {
    static int64_t incomes = -1;
    static std::array<std::optional<Cry>, size_t(Counter::COUNT)> worth;
    if (std::exchange(incomes, Calculator::IncomeVersion()) != Calculator::IncomeVersion()) worth = {};
    std::optional<Cry>& known = worth[size_t(counter)];
    if (!known) {
        known.emplace();
        for (Stat stat = Stat::entropyMultiplier; stat <= Stat::SimulationSpeed; stat = Stat(int(stat) + 1)) {
            double growth = upgradeStats().GrowthWith(stat, counter);
            if (growth != 0) *known += IncomeUnder(stat) * growth;
        }
    }
    return *known;
}

// What there is one more of, once the item is bought.
std::vector<Counter> CountersOf(const ItemInfo& item) {
    if (!item.IsGenerator()) return {Counter::research};
    std::vector<Counter> counters = {Counter::allGenerators,
                                     item.baseIncomeRate.a > 0 ? Counter::entropyGenerators : Counter::ideaGenerators};
    if (auto garden = GardenOf(item)) counters.push_back(Counter(*garden));
    return counters;
}

Cry ThroughEffects(const ItemInfo& item, double tapsPerSecond) {
    UpgradeStatsManager& stats = upgradeStats();
    Cry increase;
    for (const Effect& effect : item.effects) {
        const ItemInfo* target = ItemInfo::FindItemOrNull(effect.id);
        if (target && target->IsGenerator()) increase += target->incomeRate() * effect.production;
    }
    for (Stat stat : stats.StatsOf(item)) {
        const Effect& effect = item.effects[0];
        switch (stat) {
            case Stat::entropyTapFlat:
                increase.a += effect.production * tapsPerSecond * stats[Stat::entropyTapMultiplier];
                break;
            case Stat::ideaTapFlat:
                increase.b += effect.production * tapsPerSecond * stats[Stat::ideaTapMultiplier];
                break;
            case Stat::entropyTapMultiplier:
                increase.a += effect.production * tapsPerSecond * TapIncome::ValueOf(CurrencyType::ZEZ);
                break;
            case Stat::ideaTapMultiplier:
                increase.b += effect.production * tapsPerSecond * TapIncome::ValueOf(CurrencyType::IDEA);
                break;
            default: increase += IncomeUnder(stat) * stats.GrowthWith(stat, item);
        }
    }
    return increase;
}

}   // namespace

Cry CalculateProdIncrease(const ItemInfo& item, double tapsPerSecond) {
    Cry increase = item.IsGenerator() ? item.incomeIncreaseFromPurchase(1) : ThroughEffects(item, tapsPerSecond);
    for (Counter counter : CountersOf(item)) increase += WorthOfOne(counter);
    return increase;
}

}   // namespace game
