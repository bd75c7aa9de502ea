/*
 * Holds a fixed table of currencies for each simulation and answers searches in them. CurrenciesOf
 * picks the table, and both forms of FindCurrency walk it: by slot with a fallback to another
 * table, by statistic without one. The tables are built on the first call and last until the
 * program ends, so callers may keep the spans and pointers they get. The same type can stand for
 * different currencies in different tables, so a type or slot means something only together with a
 * simulation.
 */
#include "core/Currencies.h"

#include "core/BySimulation.h"
#include "core/ConstantColors.h"
#include "items/ItemLiterals.h"
#include "text/CurrencyTexts.h"

namespace game {

std::span<const Currency> CurrenciesOf(SimulationOrigin simulation) {
    using namespace Constants;
    using enum CurrencyType;
    using enum Currency::Bank;
    // No enumerator has the value -1, so the row that uses it names its slot itself instead of
    // leaving that to SlotOf.
    constexpr CurrencyType NO_LONGER_PAID{-1};   // old saves hold such a currency
    // One definition is copied into three of the tables, so its save key and look can't differ
    // between them. The event table lacks it, which the search by slot makes up for.
    constexpr Currency VARADODIZ{
        .type = PREMIUM,
        .word = "varadodiz",
        .name = "w_reward_cube",
        .description = "d_riduvi",
        .icon = riduviText,
        .color = COLOR_HIGHLIGHT,
        .saveKey = "bank_c",
        .bank = COLLECTED,
        .showIfZero = true,
    };
    static const Currency MAIN[] = {
        {.type = ZEZ,
         .word = "entropy",
         .name = "d_entropy",
         .description = "d_entDesc",
         .icon = entropyText,
         .color = COLOR_ENTROPY,
         .saveKey = "bank",
         .statistic = &"stat_entropy"_item,
         .showIfZero = true,
         .idleNote = "bank_idle_entropy"},
        {.type = IDEA,
         .word = "ideas",
         .name = "d_ideas",
         .description = "d_ideasDesc",
         .icon = ideaText,
         .color = COLOR_IDEAS,
         .saveKey = "bank_b",
         .idleNote = "bank_idle_ideas"},
        VARADODIZ,
        {.type = ENTROPYBIT,
         .word = "metabits",
         .name = "w_metabit",
         .description = "d_engineDesc",
         .icon = metaText,
         .color = COLOR_METABITS,
         .saveKey = "bank_d",
         .bank = OF_ENGINE,
         .showIfZero = true},
        {.type = IDEABIT,
         .word = "knowledge",
         .name = "d_ideabit",
         .description = "d_engineDesc",
         .icon = ideaBitText,
         .color = COLOR_KNOWLEDGE,
         .saveKey = "bank_g",
         .bank = OF_ENGINE},
        {.type = NO_LONGER_PAID,
         .word = "circuits",
         .icon = simCircuitText,
         .saveKey = "bank_h",
         .bank = HIDDEN,
         .slot = Cry::FieldSelector::H},
    };
    // Apart from Varadodiz, these types don't occur in the main table. The two simulations share
    // one bank, so a type in both tables has to mean the same currency.
    static const Currency DINOSAURS[] = {
        {.type = DINO,
         .word = "fossils",
         .name = "d_fossil",
         .description = "d_fossilDesc",
         .icon = fossilText,
         .color = COLOR_DINO_BRIGHT,
         .saveKey = "bank_f",
         .statistic = &"stat_currency"_item,
         .showIfZero = true},
        {.type = SCI,
         .word = "mutagen",
         .name = "d_muta",
         .description = "d_mutaDesc",
         .icon = mutaText,
         .color = COLOR_IDEAS,
         .saveKey = "bank_e",
         .statistic = &"stat_science"_item},
        VARADODIZ,
    };
    // ZEZ, IDEA, SCI and DINO come back here with other meanings, so these rows have save keys of
    // their own.
    static const Currency BEYOND[] = {
        {.type = ZEZ,
         .word = "stardust",
         .name = "s_dust",
         .description = "s_dustDesc",
         .icon = dustText,
         .color = COLOR_BEYOND_BRIGHT,
         .saveKey = "beyond_bank_stardust",
         .statistic = &"stat_stardust"_item},
        {.type = SCI,
         .word = "dark_matter",
         .name = "s_dark",
         .description = "s_darkmatter_upgrade",
         .icon = matterText,
         .color = COLOR_METABITS,
         .saveKey = "beyond_bank_dark",
         .statistic = &"stat_dark_matter"_item,
         .bank = COLLECTED},
        {.type = IDEA,
         .word = "energy",
         .name = "s_energy",
         .description = "s_energy_upgrade",
         .icon = energyText,
         .color = COLOR_IDEAS,
         .saveKey = "beyond_bank_energy",
         .statistic = &"stat_energy"_item,
         .bank = COLLECTED},
        VARADODIZ,
        {.type = DINO,
         .word = "sentience",
         .name = "s_sentience",
         .description = "s_sentienceDesc",
         .icon = sentText,
         .color = COLOR_BAR_SENTIENCE,
         .saveKey = "beyond_bank_sent",
         .statistic = &"stat_sentience"_item,
         .bank = HIDDEN},
    };
    // Names, descriptions and icons stay empty here, as an event brings its own. The last two rows
    // have no statistic, so a search by item can't find them.
    static const Currency EVENTS[] = {
        {.type = ZEZ,
         .word = "first",
         .color = COLOR_ENTROPY,
         .saveKey = "bank_lte_a",
         .statistic = &"stat_currency_event"_item,
         .showIfZero = true},
        {.type = IDEA,
         .word = "second",
         .color = COLOR_IDEAS,
         .saveKey = "bank_lte_b",
         .statistic = &"stat_currency_event_2"_item},
        {.type = DINO, .word = "third", .color = COLOR_DINO_BRIGHT, .saveKey = "bank_lte_f"},
        {.type = SCI, .word = "fourth", .color = COLOR_METABITS, .saveKey = "bank_lte_e"},
    };
    static const BySimulation<std::span<const Currency>> ALL{
        .main = MAIN, .dinosaurs = DINOSAURS, .beyond = BEYOND, .event = EVENTS};
    return ALL.Of(simulation);
}

const Currency* FindCurrency(SimulationOrigin simulation, Cry::FieldSelector slot) {
    using enum SimulationOrigin;
    auto findIn = [slot](SimulationOrigin origin) -> const Currency* {
        std::span<const Currency> currencies = CurrenciesOf(origin);
        auto found = std::ranges::find(currencies, slot, &Currency::slot);
        return found == currencies.end() ? nullptr : &*found;
    };
    // The simulation's own table goes first: slot F in the Beyond is sentience, not the fossils of
    // the dinosaurs.
    if (const Currency* own = findIn(simulation)) return own;
    bool isShared = simulation != Beyond && simulation != Event;
    // The main simulation and the dinosaurs look in each other's table: slot F asked in the main
    // one gives fossils. Slot C asked in an event also ends in the dinosaurs' table, which has
    // Varadodiz. Slot D in the Beyond or an event gives null.
    if (isShared || slot == Cry::FieldSelector::C) return findIn(simulation == Dinosaurs ? MainSimulation : Dinosaurs);
    return nullptr;
}

const Currency* FindCurrency(SimulationOrigin simulation, std::string_view statistic) {
    // Rows without a statistic hold null, so that is tested before the id is read.
    for (const Currency& currency : CurrenciesOf(simulation))
        if (currency.statistic && currency.statistic->GetId() == statistic) return &currency;
    return nullptr;
}

}   // namespace game
