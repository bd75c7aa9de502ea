/*
 * Writes a round out as a row of cells for a table or as one readable line.
 */
#include "tuning/rules/autosim/SimRound.h"

#include "core/CsvWriter.h"

namespace game {

std::vector<std::string> SimRound::Headers() {
    // ToArray gives its 17 cells in this order. A column that is added or moved here needs the
    // same change there, or the values end up under the wrong names.
    return {"Prestige", "Round", "TotalTime", "Time",  "Online", "IncomeA", "IncomeB", "EarningsA", "EarningsB",
            "BankA",    "BankB", "BankC",     "BankD", "BankG",  "Item",    "Count",   "Boost"};
}

std::vector<std::string> SimRound::ToArray() const {
    // A purchase with an empty target still shows its count: "None" and 1, for example. Without a
    // purchase both cells are "None".
    bool hasTarget = Purchase && !Purchase->target.empty();
    return CsvWriter::Cells(Prestige, RoundNum, TotalTime, Time, Online, IncomePerSec.a, IncomePerSec.b, Earnings.a,
                            Earnings.b, Bank.a, Bank.b, Bank.c, Bank.d, Bank.g, hasTarget ? Purchase->target : "None",
                            Purchase ? std::to_string(Purchase->count) : "None", Boost);
}

std::string SimRound::ToString() const {
    return fmt::format(
        "Sim Round {} - Time: {}, Income Per Sec: {}, Earnings: {}, Taps: {}, Online: {}, Bank: {}, "
        "Total Earnings: {}, Total Time: {}, Bought: {}",
        RoundNum, Time, IncomePerSec.a.ToString(), Earnings.b.ToString(), Taps.ToString(), Online ? "True" : "False",
        Bank.a.ToString(), TotalEarnings.a.ToString(), TotalTime, Purchase ? Purchase->target : "");
}

}   // namespace game
