#pragma once

#include "economy/UpgradeStatsManager.h"

namespace game {

// What permanent upgrades do, in words and in the player's language.
class UpgradeStatsStrings {
public:
    // --- One upgrade of the reality engine (UpgradeTexts.cpp)

    // What the upgrade does, and what that gives now; "" for an item that has no such text.
    static std::string GetRealityEngineTooltip(const ItemInfo& item);

    // What all copies of an upgrade give together, in the unit of the statistic that it acts on; 0 if there is none.
    static BigNumber GetTotalUpgradeAmount(const ItemInfo& item);
    // How much a time chamber can give; 1 for anything else.
    static double GetUpgradeCap(const ItemInfo& item);

    // --- A statistic and the upgrades that it comes from (UpgradeStatsStrings.cpp): a line of labels for each line of
    // values

    enum class upgradeType {
        entropyTap,
        ideaTap,
        entropyGen,
        ideaGen,
        compilers,
        globalBoosts,
        currentSimStats,
        overallExperimentStats,   // has nothing to tell
        nanobots
    };
    enum class upgradeSubType {
        total,   // the heading
        flat,
        multiple,
        critical,
        entropyCompilerReduction,
        ideaCompilerReduction,
        levels,
        simStats,
        timeStats,
        speed,
        maxBoost,
        offlineEfficiency,
        timeFlux,
        soup,
        ocean,
        land,
        civilization,
        atomic,
        mars,
        entrobitMultiple,
        ideabitMultiple,
        nanobotOwned,
        nanobotTapping,
        nanobotBuying,
        nanobotDurationCooldown,   // is told with nanobotOwned
    };
    struct Columns {
        std::string left, right;
    };
    // Both columns are empty where there is nothing to tell.
    static Columns GetUpgradeStrings(upgradeType type, upgradeSubType part);
};

}   // namespace game
