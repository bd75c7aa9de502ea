#include "economy/Garden.h"

#include "economy/Calculator.h"
#include "items/ItemDefs.h"

namespace game {

namespace {

BigNumber EarnedBefore(Garden garden) {
    return ItemInfo::FindItem(ItemDefs::LastRebootGardenIncomeStats[size_t(garden)]).BigOwned();
}

std::optional<double> PartOfCurrency(Garden garden, const std::function<BigNumber(Garden)>& earned) {
    BigNumber all;
    for (size_t i = 0; i < GARDENS; ++i)
        if (EarnsIdeas(Garden(i)) == EarnsIdeas(garden)) all += earned(Garden(i));
    return all > 0 ? std::optional((earned(garden) / all).ToDouble()) : std::nullopt;
}

}   // namespace

std::optional<double> ShareOf(Garden garden) {
    return PartOfCurrency(garden, Calculator::isAscending ? EarnedBefore : Calculator::GardenIncomePerSecond);
}

const char* TermOfShare(Garden garden) {
    return Calculator::isAscending ? "garden_share_before"
           : EarnsIdeas(garden)    ? "garden_share_ideas"
                                   : "garden_share_entropy";
}

const char* TermOfTotal(Garden garden) {
    constexpr std::array TERMS = {"w_prime_total",   "w_ocean_total",  "w_land_total",
                                  "w_ancient_total", "w_modern_total", "w_future_total"};
    return TERMS[size_t(garden)];
}

std::optional<Garden> GardenImprovedBy(const ItemInfo& upgrade) {
    using enum EffectMetaType;
    constexpr std::array EFFECTS = {ENTROPY_SOUP_MULT, ENTROPY_OCEAN_MULT, ENTROPY_LAND_MULT,
                                    IDEA_ANCIENT_MULT, IDEA_MODERN_MULT,   IDEA_FUTURE_MULT};
    for (const Effect& effect : upgrade.effects)
        if (auto found = std::ranges::find(EFFECTS, effect.type); found != EFFECTS.end())
            return Garden(found - EFFECTS.begin());
    return std::nullopt;
}

}   // namespace game
