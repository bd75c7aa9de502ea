#pragma once

#include "core/BigNumber.h"

namespace game {

// What upgrades count with: the more there is of it, the stronger they are. content/economy/upgrades.txt names them.
enum class Counter : int {
    // Generators by garden, entropy and ideas together.
    primordialLevels,
    oceanLevels,
    landLevels,
    ancientLevels,
    modernLevels,
    futureLevels,
    entropyGenerators,
    ideaGenerators,
    allGenerators,
    humanGenerators,
    singularityGenerators,
    emergentAgeGenerators,
    research,
    technologyResearch,
    civilizations,   // of the eleven ages, how many were ever reached
    realityEngineUpgrades,
    cosmetics,              // bought to look at or to listen to
    terminusChamberNodes,   // completed in the present chamber

    // The other simulations
    uniqueDinos,
    uniqueDinoTraits,
    extinctions,
    uniqueBeyond,
    uniqueBeyondTraits,
    beyondRank,
    badges,   // of events, each as often as it was won

    // The present run
    metabitFills,
    knowledgeFills,
    allFills,
    ideasThisRun,
    tensOfSimScore,

    COUNT
};

// All of them at one moment.
class Counters {
public:
    const BigNumber& operator[](Counter counter) const { return values[size_t(counter)]; }
    void Recount();
    // As entropy upgrades count them: in the first run after an old save was converted, there are as many generators in
    // each garden as such a player has had. Ideas begin with those that are there.
    Counters ForEntropy() const;

private:
    BigNumber& At(Counter counter) { return values[size_t(counter)]; }

    std::array<BigNumber, size_t(Counter::COUNT)> values;
};

}   // namespace game
