/*
 * Changes the bank, the progress bars and a statistic through Calculator, and derives card totals
 * and repaired formats from copies.
 */
#include "gallery/rules/SpareEconomy.h"

#include "core/Constants.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"

#include <numeric>

namespace game {

void SpareEconomy::ClearIdeas() {
    Cry bank = Calculator::bank();
    bank.b = 0;
    Calculator::SetBank(bank);
}

void SpareEconomy::ClearVaradodiz() { engine::LogError("This should NEVER be called in production."); }

void SpareEconomy::FloorBankValues() { Calculator::SetBank(Cry::FloorABCDE(Calculator::bank(), false)); }

void SpareEconomy::AdvanceTimeOfProgBarNoPayout(double seconds) {
    // With a boost of 1, 60 seconds move the bars by 120.
    Calculator::AdvanceProgressBarSystem(seconds * (1 + Constants::BOOST_PRODUCTION), BarTime::Absence);
}

void SpareEconomy::ForceUpdateScience(const Cry& science) {
    "stat_science"_item->SetOwned(science.e + Calculator::bank().e);
}

std::array<int, 23> SpareEconomy::GetCardsNeededSummed() {
    // A copy, summed in place: 1, 2, 4 would become 1, 3, 7.
    std::array sums = Calculator::cardsNeeded;
    std::partial_sum(sums.begin(), sums.end(), sums.begin());
    return sums;
}

std::string SpareEconomy::RepairFormatting(std::string format) {
    // Two placeholders keep the brackets apart; swapped directly, all would end up alike. "}0{"
    // becomes "@0{", "@0#", "{0#" and "{0}".
    for (auto [from, to] : {std::pair('}', '@'), {'{', '#'}, {'@', '{'}, {'#', '}'}})
        std::ranges::replace(format, from, to);
    return format;
}

}   // namespace game
