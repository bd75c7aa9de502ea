#pragma once

#include "economy/Counters.h"
#include "economy/TimeChambers.h"
#include "economy/UpgradeRules.h"
#include "items/ItemParts.h"

namespace game {

// What permanent upgrades and research change, each worked out from all items that act on it.
enum class Stat : int {
    // Factors of generators in the main simulation: of all for a currency, and of those in one garden
    entropyMultiplier,
    primordialSoupMultiplier,
    oceanMultiplier,
    landMultiplier,
    ideaMultiplier,
    ancientMultiplier,
    modernMultiplier,
    futureMultiplier,
    SimulationSpeed,

    // Metabits and knowledge: factors of what a reboot pays, and by how much less each fill of their canisters asks for
    EntrobitMultiplier,
    IdeabitMultiplier,
    entropyBitReductionMult,
    ideaBitReductionMult,

    // Taps: added amounts, added parts of the income of a second, a factor, and the chance of a double tap
    entropyTapFlat,
    entropyTapPercent,
    entropyTapMultiplier,
    entropyTapCritical,
    ideaTapFlat,
    ideaTapPercent,
    ideaTapMultiplier,
    ideaTapCritical,

    // Values that hold in all simulations
    FluxTimeMultiplier,      // hours of a time warp
    IdleEfficiency,          // how much of the income goes on while the player is away
    MaxBoostTime,            // hours of ad boost that can be saved up
    VaradodizDripCapacity,   // how many free Varadodiz wait for the player at most
    VaradodizDripCooldown,   // seconds between two of them
    TimeChamberMetaBoost,

    COUNT
};

// What one item gives to a statistic.
struct UpgradeDetails {
    const ItemInfo* item;
    double BaseValue;       // what one unit of the item gives
    BigNumber TotalValue;   // what all owned units give

    // The item's name in a list of all that give something, and how many are owned: "Poseidon (3)".
    std::string Name() const;
};

// All statistics. They are worked out together, when the registry or the player's purchases changed and four times a
// second, so that asking for one costs nothing.
class UpgradeStatsManager {
public:
    const BigNumber& operator[](Stat stat) { return Current(stat).value; }
    double Number(Stat stat) { return (*this)[stat].ToDouble(); }
    const std::vector<UpgradeDetails>& Details(Stat stat) { return Current(stat).details; }
    const Counters& variables();

    // Makes the next call work everything out anew, and the incomes that follow from it.
    void MarkStale();

    // By how much one effect of an item multiplies a statistic.
    BigNumber GetMultiplierValue(Stat stat, const ItemInfo& item, const Effect& effect);

    const std::vector<Stat>& StatsOf(const ItemInfo& item);   // the statistics on which it acts

    // Hours of ad boost, as the main simulation last had them: they hold everywhere.
    int MaxBoostHours() const { return maxBoostHours; }

private:
    // An item that acts on a statistic, with those of its effects that do.
    struct Source {
        const ItemInfo* item;
        std::vector<const Effect*> effects;
        const UpgradeRule* rule;
        const Counters* counters;     // the counters that the rule uses
        const TimeChamber* chamber;   // null for most items
        bool hasOwnFactor;            // a room knows its factor (Room::factor), as for research
    };
    struct Result {
        BigNumber value;
        std::vector<UpgradeDetails> details;
        std::vector<Source> sources;
    };
    const Result& Current(Stat stat);
    void Refresh();
    BigNumber FactorOf(const Source& source, const Effect& effect) const;
    void FindAllSources();
    std::vector<Source> FindSources(Stat stat) const;
    const Counters* CountersFor(Stat stat) const;

    std::array<Result, size_t(Stat::COUNT)> results;
    std::unordered_map<const ItemInfo*, std::vector<Stat>> statsOfItem;
    Counters counters, entropyCounters;
    int64_t fromRegistry = -1, cleaningCount = -1;
    bool isStale = true;
    int maxBoostHours = 24;
};

UpgradeStatsManager& upgradeStats();

}   // namespace game
