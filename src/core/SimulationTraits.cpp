#include "core/SimulationTraits.h"

#include "items/ItemLiterals.h"

namespace game {

const SimulationTraits& TraitsOf(SimulationOrigin simulation) {
    using enum Cry::FieldSelector;
    static const SimulationTraits::BankKeys MAIN_BANK{"bank",   "bank_b", "bank_d", "bank_e",
                                                      "bank_f", "bank_g", "bank_h"};
    static const SimulationTraits::AwayKeys MAIN_AWAY{"PlayDate", "boostTimeLeft", "pendingIncome", "PlayPaidUntil"};
    static const SimulationTraits TRAITS[] = {
        // Invalid
        {.bankKeys = MAIN_BANK, .awayKeys = MAIN_AWAY},
        // MainSimulation
        {.bankKeys = MAIN_BANK, .awayKeys = MAIN_AWAY, .mirrors = {{A, "stat_entropy"_item}}},
        // Dinosaurs
        {.bankKeys = MAIN_BANK,
         .awayKeys = {"DinoDate", "dinoBoostTimeLeft", "dinoPendingIncome", "DinoPaidUntil"},
         .ownItems = &SaveFile::dinoItems,
         .mirrors = {{F, "stat_currency"_item}, {E, "stat_science"_item}}},
        // Beyond
        {.bankKeys =
             {.a = "beyond_bank_stardust", .b = "beyond_bank_energy", .e = "beyond_bank_dark", .f = "beyond_bank_sent"},
         .awayKeys = {"BeyondDate", "beyondBoostTimeLeft", "beyondPendingIncome", "BeyondPaidUntil"},
         .ownItems = &SaveFile::beyondItems,
         .mirrors = {{A, "stat_stardust"_item},
                     {B, "stat_energy"_item},
                     {E, "stat_dark_matter"_item},
                     {F, "stat_sentience"_item}}},
        // Event
        {.bankKeys = {.a = "bank_lte_a", .b = "bank_lte_b", .e = "bank_lte_e", .f = "bank_lte_f"},
         .awayKeys = {"EventDate", "eventBoostTimeLeft", "eventPendingIncome", "EventPaidUntil"},
         .ownItems = &SaveFile::eventItems,
         .mirrors = {{A, "stat_currency_event"_item}, {B, "stat_currency_event_2"_item}}},
    };
    return TRAITS[size_t(simulation)];
}

}   // namespace game
