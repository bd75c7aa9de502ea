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
    cosmetics,              // customisations that the player has bought
    terminusChamberNodes,   // nodes that are completed in the present chamber

    // Counted in the other simulations
    uniqueDinos,
    uniqueDinoTraits,
    extinctions,
    uniqueBeyond,
    uniqueBeyondTraits,
    beyondRank,
    badges,   // of events, each as often as it was won

    // Counted in the present run
    metabitFills,
    knowledgeFills,
    allFills,
    ideasThisRun,
    tensOfSimScore,

    COUNT
};

// All counters at one moment.
class Counters {
public:
    const BigNumber& operator[](Counter counter) const { return values[size_t(counter)]; }
    void Recount();
    // The counters for upgrades that add entropy, for which a converted old save counts as having more generators.
    Counters ForEntropy() const;

    // -- For rooms that count (Room::count)
    BigNumber& At(Counter counter) { return values[size_t(counter)]; }
    // If above 0, ForEntropy counts so many generators in each garden, whatever is there.
    int levelsForEntropy = 0;

private:
    std::array<BigNumber, size_t(Counter::COUNT)> values;
};

}   // namespace game
