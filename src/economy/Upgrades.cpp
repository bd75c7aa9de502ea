/*
 * Works out what a few upgrades give and what the next unit costs. The bonuses rest on Worth, the
 * first effect's production times the number owned, so an upgrade that isn't owned leaves a factor
 * at 1. Prices and limits are read from the item alone.
 */
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// The worth of all owned units of an upgrade, by its first effect; 0 if there is none.
double Worth(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf() && !item->effects.empty() ? item->effects[0].production * item->owned() : 0;
}

double Rounded(double factor) { return std::nearbyint(factor * 100) / 100; }

}   // namespace

BigNumber Calculator::CapacitorBonus(Garden garden) {
    // The order has to follow the values of Garden, which index this list.
    constexpr std::array UPGRADES = {"a_boost_2"_id, "a_boost_3"_id, "a_boost_4"_id,
                                     "a_boost_5"_id, "a_boost_6"_id, "a_boost_7"_id};
    // Only full steps count: with a worth of 0.5, 2.9 steps give 1.5^2 = 2.25.
    BigNumber steps = Floor(upgradeStats().variables().ForEntropy()[Counter(garden)] / CAPACITOR_STEP);
    return Round(Pow(BigNumber(1 + Worth(UPGRADES[size_t(garden)])), steps), 3);
}

double Calculator::CanisterCompressionBonus() { return Rounded(1 - Worth("a_flux_2"_id)); }
double Calculator::RiduviStackBonus(int stack) {
    return Rounded(1 + Worth(fmt::format("store_riduvi_uprgade_stack_{}", stack)));
}
double Calculator::KickstartAmount() { return Worth("a_entropy_kickstarter"_id); }

Cry Calculator::GetStackableRiduviCost(const ItemInfo& item) {
    Cry cost = item.baseCost;
    if (cost.c <= 0) return cost;
    // The price rises evenly: base 10 and a step of 5 give 25 with three owned.
    cost.c += item.scienceStartSlot * item.owned();
    // Upgrades of these kinds never cost more than 30.
    using enum EffectMetaType;
    constexpr std::array CAPPED = {ENTROPY_BITS_MULT, ENTROPY_LAND_MULT, IDEA_BITS_MULT, IDEA_FUTURE_MULT};
    bool isCapped = !item.effects.empty() && std::ranges::count(CAPPED, item.effects[0].type) > 0;
    if (isCapped) cost.c = std::min(cost.c, 30.0);
    return cost;
}

int Calculator::GetCuratedMax(const ItemInfo& item) {
    return item.type == "a_nano"_id ? int(nanoPrices.size()) - 1 : 0;
}
bool Calculator::CheckIfCuratedMax(const ItemInfo& item) {
    // The type is tested first because GetCuratedMax gives 0 for other items, which any owned
    // count would reach.
    return item.type == "a_nano"_id && item.owned() >= GetCuratedMax(item);
}

}   // namespace game
