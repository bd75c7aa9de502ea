#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/Garden.h"
#include "items/ItemIncome.h"
#include "items/ItemMatchers.h"

namespace game {

namespace {

// Progress bars earn by their cycles; cards of stores and parks earn nothing.
bool IsOtherMatchIncomeType(const ItemInfo& item) {
    if (item.nodeType == NodeType::PROGRESS_BAR) return false;
    return item.category == CategoryType::UPGRADE_TECH ||
           (item.category == CategoryType::UPGRADE && item.nodeType != NodeType::MANAGER);
}

struct Income {
    int64_t version = -1;
    Cry perSecond;
    std::array<BigNumber, GARDENS> perGarden;

    void Refresh() {
        static const ItemInfoMatcher generators(IsOtherMatchIncomeType);
        version = Calculator::IncomeVersion();
        perSecond = {};
        perGarden = {};
        for (const ItemInfo* generator : generators) {
            if (!generator->OwnsAnyAmountOf()) continue;
            Cry rate = generator->incomeRate();
            perSecond += rate;
            for (size_t i = 0; i < GARDENS; ++i)
                if (StandsIn(Garden(i), *generator)) perGarden[i] += EarnsIdeas(Garden(i)) ? rate.b : rate.a;
        }
    }
};
Income income;
int64_t changes = 0;

}   // namespace

Cry Calculator::CalculateAddedIncome(double time, bool forceRefresh) {
    if (forceRefresh) SetRateCache();
    if (income.version != IncomeVersion()) income.Refresh();
    return income.perSecond * time;
}

BigNumber Calculator::GardenIncomePerSecond(Garden garden) { return income.perGarden[size_t(garden)]; }

Cry Calculator::IncomePerSecond() {
    const EconomyLoop* loop = EconomyLoop::TryGetInstanceIfExists();
    return loop ? loop->GeneratorsOfLastSecond() + loop->TapsOfLastSecond() : Cry();
}

void Calculator::SetRateCache() { ++changes; }

// Items that come, go or forget what they worked out change incomes, too.
int64_t Calculator::IncomeVersion() { return changes + ItemInfo::RegistryVersion() + ItemInfo::GetCleaningCount(); }

void Calculator::CalculateBoost() {
    double speed = 1;
    ForEachGameSpeed([&speed](const ItemInfo&, double factor) { speed *= factor; });
    double rate = speed * (Constants::BOOST_PRODUCTION + 1);
    if (std::exchange(*Constants::PRODUCTION_RATE, rate) != rate) SetRateCache();
}

}   // namespace game
