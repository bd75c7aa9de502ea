#pragma once

#include "items/ItemInfo.h"

namespace game {

// How cards and trophies help a progress bar. Each simulation has rules of its own. The main simulation knows the bars
// of the others, and counts only the cards that work alike everywhere.
struct BarRules {
    // The card that runs a bar by itself also gives its speed. Without that card it is 0: the player starts every
    // cycle.
    BigNumber (*speed)(const ItemInfo& bar);
    float (*epicSpeed)(const ItemInfo& bar);
    float (*rareSpeed)(const ItemInfo& item) = NoHelp;
    double (*payout)(const ItemInfo& bar);
    float (*epicDiscount)(const ItemInfo& item) = NoHelp;
    float (*rareDiscount)(const ItemInfo& item) = NoHelp;

    static float NoHelp(const ItemInfo&) { return 1; }
    static const BarRules& Running();   // those of the running simulation
};

}   // namespace game
