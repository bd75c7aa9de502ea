#pragma once

#include "core/Cry.h"
#include "core/SimulationOrigin.h"
#include "engine/base/Color.h"

namespace game {

class ItemInCode;

// A currency of a simulation.
struct Currency {
    CurrencyType type;
    const char* word = "";                      // the currency's name in content files
    const char *name = "", *description = "";   // terms; the description has a place for the name
    const char* icon = "";                      // the picture for texts
    engine::Color color = engine::WHITE;
    const char* saveKey = "";   // the key in the save for the amount in the bank
    // An item of which the player owns as many as the bank holds. So conditions that ask for items can ask for
    // currency.
    const ItemInCode* statistic = nullptr;

    // How the HUD shows the bank: with its income, or with its name if there is no income. Banks of the reality engine
    // are seen only there.
    enum class Bank { EARNED, COLLECTED, OF_ENGINE, HIDDEN } bank = Bank::EARNED;
    bool showIfZero = false;
    const char* idleNote = "";   // a term, shown while there is no income

    Cry::FieldSelector slot = SlotOf(type);
};

// The currencies of a simulation, in the order of the HUD. An event has its own names and pictures for its four
// currencies.
std::span<const Currency> CurrenciesOf(SimulationOrigin simulation);

// The currency in this slot of the bank in a simulation; null for none. The main simulation and the dinosaurs share one
// bank, and Varadodiz are the player's everywhere.
const Currency* FindCurrency(SimulationOrigin simulation, Cry::FieldSelector slot);

// The currency that this item counts; null if the simulation has no such currency.
const Currency* FindCurrency(SimulationOrigin simulation, std::string_view statistic);

}   // namespace game
