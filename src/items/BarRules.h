#pragma once

#include "items/ItemInfo.h"

namespace game {

// How cards and trophies help a progress bar. Each simulation has rules of its own. The main simulation knows the bars
// of the others, and counts only the cards that work alike everywhere.
struct BarRules {
    // What cards, ranks and trophies multiply the payout by.
    struct Payout {
        double common = 1, epic = 1, prestige = 1, rare = 1, rank = 1, trophies = 1;
        double Product() const { return common * epic * prestige * rare * rank * trophies; }
    };

    // The card that runs a bar by itself also gives its speed. Without that card it is 0: the player starts every
    // cycle.
    BigNumber (*speed)(const ItemInfo& bar);
    float (*epicSpeed)(const ItemInfo& bar);
    float (*rareSpeed)(const ItemInfo& item) = NoHelp;
    Payout (*payout)(const ItemInfo& bar);
    float (*epicDiscount)(const ItemInfo& item) = NoHelp;
    float (*rareDiscount)(const ItemInfo& item) = NoHelp;

    static float NoHelp(const ItemInfo&) { return 1; }
    static const BarRules& Running();   // those of the running simulation
};

}   // namespace game
