#include "economy/Garden.h"

#include "economy/Calculator.h"
#include "items/ItemDefs.h"

namespace game {

double ShareOf(Garden garden) {
    auto earned = [](size_t i) {
        return Calculator::isAscending ? ItemInfo::FindItem(ItemDefs::LastRebootGardenIncomeStats[i]).BigOwned()
                                       : Calculator::GardenIncomePerSecond(Garden(i));
    };
    BigNumber all;
    for (size_t i = 0; i < GARDENS; ++i)
        if (EarnsIdeas(Garden(i)) == EarnsIdeas(garden)) all += earned(i);
    return all > 0 ? (earned(size_t(garden)) / all).ToDouble() : 0;
}

}   // namespace game
