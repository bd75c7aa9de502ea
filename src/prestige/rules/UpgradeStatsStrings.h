#pragma once

namespace game {

// A statistic and the upgrades that it comes from, in the player's language: a line of labels for each line of values.
namespace UpgradeStatsStrings {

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
Columns GetUpgradeStrings(upgradeType type, upgradeSubType part);

}   // namespace UpgradeStatsStrings

}   // namespace game
