#pragma once

#include "core/Cry.h"
#include "core/SimulationOrigin.h"
#include "save/SaveFile.h"

namespace game {

class ItemInCode;

// What differs between the simulations as plain data. Keys are part of the save format.
struct SimulationTraits {
    // Of the bank's slots; "" where the simulation has no such currency. Slot C is the player's in all of them.
    struct BankKeys {
        std::string a, b, d, e, f, g, h;
    } bankKeys;

    // Of the time away: when the player left, the boost that was left then, the income that waits, and the instant up
    // to which time was paid for.
    struct AwayKeys {
        std::string date, boost, income, paid;
    } awayKeys;

    // Its part of the save; null for the main simulation, whose items lie in several.
    SaveFile::Items SaveFile::* ownItems = nullptr;

    // Requirements, missions and achievements ask for amounts of currency as they ask for items.
    struct Mirror {
        Cry::FieldSelector slot;
        const ItemInCode& statistic;
    };
    std::vector<Mirror> mirrors;
};

// Between two simulations the keys are those of the main one, and nothing is mirrored.
const SimulationTraits& TraitsOf(SimulationOrigin simulation);

}   // namespace game
