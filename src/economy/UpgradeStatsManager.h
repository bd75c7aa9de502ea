#pragma once

#include "core/BigNumber.h"

namespace game {

class ItemInfo;
struct Effect;

// What permanent upgrades multiply the main simulation's entropy generators with; some only those of one garden.
struct UpgradeStatsEntropyGen {
    BigNumber entropyMultiplier = 1;
    BigNumber primordialSoupMultiplier = 1, oceanMultiplier = 1, landMultiplier = 1;

    // What one effect of an upgrade gives by itself.
    BigNumber GetMultiplierValueReadOnly(const ItemInfo& item, const Effect& effect) const;
};

// The same for generators of ideas.
struct UpgradeStatsIdeaGen {
    BigNumber ideaMultiplier = 1;
    BigNumber ancientMultiplier = 1, modernMultiplier = 1, futureMultiplier = 1;
};

struct UpgradeStatsGlobalBoosts {
    BigNumber SimulationSpeed = 1;
    float IdleEfficiency = 0.2f;   // how much of the income goes on while the player is away
};

// The factors that all permanent upgrades give together, worked out from what the player owns.
class UpgradeStatsManager {
public:
    UpgradeStatsEntropyGen entropyGen;
    UpgradeStatsIdeaGen ideaGen;
    UpgradeStatsGlobalBoosts globalBoosts;
};

UpgradeStatsManager& upgradeStats();

}   // namespace game
