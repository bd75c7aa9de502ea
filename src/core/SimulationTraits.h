#pragma once

#include "core/SimulationOrigin.h"
#include "save/SaveFile.h"

namespace game {

// What differs between the simulations as plain data. Keys are part of the save format.
struct SimulationTraits {
    // Of the time away: when the player left, the boost that was left then, the income that waits, and the instant up
    // to which time was paid for.
    struct AwayKeys {
        std::string date, boost, income, paid;
    } awayKeys;

    // Its part of the save; null for the main simulation, whose items lie in several.
    SaveFile::Items SaveFile::* ownItems = nullptr;
};

// Between two simulations, those of the main one.
const SimulationTraits& TraitsOf(SimulationOrigin simulation);

}   // namespace game
