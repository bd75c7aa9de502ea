#include "economy/Garden.h"

#include "economy/Calculator.h"
#include "items/ItemDefs.h"

namespace game {

std::optional<double> ShareOf(Garden garden) {
    auto earned = [](size_t i) {
        return Calculator::isAscending ? ItemInfo::FindItem(ItemDefs::LastRebootGardenIncomeStats[i]).BigOwned()
                                       : Calculator::GardenIncomePerSecond(Garden(i));
    };
    BigNumber all;
    for (size_t i = 0; i < GARDENS; ++i)
        if (EarnsIdeas(Garden(i)) == EarnsIdeas(garden)) all += earned(i);
    return all > 0 ? std::optional((earned(size_t(garden)) / all).ToDouble()) : std::nullopt;
}

const char* TermOfShare(Garden garden) {
    return Calculator::isAscending ? "garden_share_before"
           : EarnsIdeas(garden)    ? "garden_share_ideas"
                                   : "garden_share_entropy";
}

}   // namespace game
