#pragma once

#include "economy/TimeChambers.h"

namespace game {

class ItemInfo;

// The time chambers that strengthen one currency, and what they give together.
struct TimeChamberSection {
    TimeChamber::Kind kind;
    const char* idPrefix;

    static std::span<const TimeChamberSection> All();
    static bool IsAnyOwned();

    std::vector<ItemInfo*> Chambers() const;   // owned or not, by their number
    bool CheckAllChambersMaxed() const;        // whether all owned chambers are full
    BigNumber CalculateTotalMultiplier() const;

    // Three decimals while the total is small and grows, a whole number once all chambers are full.
    static std::string ConvertTotalBoostToString(BigNumber total, bool maxed);

    // --- For tests and tools

    static bool EntropyAndIdeaTimeChambersMaxed();
};

// How one chamber stands at this moment.
struct TimeChamberReading {
    static TimeChamberReading Of(const ItemInfo& chamber);

    BigNumber multiplier;   // rounded down to three decimals
    float fill = 0;         // a hair less than is done, so that only a full chamber has a full bar
    float preload = 0;      // the part that the run began with
    double secondsLeft = 0;
    bool IsMaxed() const { return secondsLeft <= 0; }
};

// The time of a run, in up to four units. In some languages a space parts a number from its unit.
std::string FormatTimeShortSpaced(double seconds);

}   // namespace game
