#pragma once

#include "core/SimulationOrigin.h"

namespace game {

// Mutagen or dark matter for Varadodiz.
struct SciencePack {
    SimulationOrigin simulation;
    int amount, cost;

    // False, and nothing changes, when the bank doesn't pay for it.
    bool Buy() const;
};

// What content/tables/card_store.txt says.
struct CardStoreTable {
    std::vector<bool> isSlotFree;
    int nRanks = 0;
    std::vector<SciencePack> packs;

    static const CardStoreTable& Loaded();
};

}   // namespace game
