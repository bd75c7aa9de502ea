#pragma once

#include "core/SimulationOrigin.h"

namespace game {

class ItemInfo;

// Automated play stays in the main simulation. The dinosaurs and the Beyond open, and their ranks come, by a calendar
// of the days that players take for them.
class SidePacing {
public:
    explicit SidePacing(SimulationOrigin world) : world(world) {}

    // Cracks the rock that leads to the simulation, once the rock is there. True if this call has cracked it.
    bool Open() const;

    // Passes at most one rank, up to the table's end. What is left of the days then is dropped.
    bool PassDaysForOneRank(double days);
    // Passes as many ranks as the days pay for, up to `targetRank`. What is left of the days stays.
    bool PassDays(double days, int targetRank);

    // The highest rank that any item of the main simulation requires.
    int HighestRequiredRank() const;

    double bankedDays = 0;

private:
    std::span<const double> Table() const;   // days from each rank to the next
    ItemInfo& Rank() const;
    double DaysToNextRank() const;
    void TellOfNewRank() const;

    SimulationOrigin world;
};

}   // namespace game
