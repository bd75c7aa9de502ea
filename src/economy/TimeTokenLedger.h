#pragma once

#include "core/BigNumber.h"

namespace game {

// The account of time tokens: what there is of them, and how far the run's clock has been counted.
struct ChronosTickAccumulator {
    double IntervalSeconds = 10;
    BigNumber Balance, Earned, LifetimeEarned;   // to spend; earned in this run; earned in all runs
    double Phase = 0;                            // the part of the current interval that has passed
    double ElapsedSeconds = 0;
    BigNumber Yield = 1;   // tokens for an interval

    void AdvanceTo(double seconds, bool generate);   // the clock never goes back
    bool TrySpend(BigNumber amount);
    double SecondsToEarn(BigNumber requiredTicks) const;
};

// The account is kept in statistics, and saved with them. `run` is the number of reboots.
namespace ChronosTickCurrency {

// The account of an earlier run keeps its balance, but has earned nothing yet. Damaged values read as 0.
ChronosTickAccumulator Read(double run);
void Write(const ChronosTickAccumulator& ledger, double run);
bool IsOfRun(double run);

double PowerMultiplier();   // the factor of the best upgrade that makes ticks earn more

}   // namespace ChronosTickCurrency

}   // namespace game
