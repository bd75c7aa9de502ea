/*
 * Lets the ranks of a side world grow with simulated days instead of play. Days are banked until
 * they cover the table's entry for the current rank, which is then raised by one. Both ways of
 * passing days share the same bank and need the world to be open, and both announce new ranks
 * through TellOfNewRank.
 */
#include "tuning/rules/SidePacing.h"

#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "game/rules/StoryUnlocks.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Worlds.h"

namespace game {

namespace {

constexpr std::array BeyondRankPacingDays = {0.2, 0.62, 3.5, 4.0, 4.0, 8.3, 5.4, 5.3, 5.1,
                                             5.0, 10.7, 4.5, 3.0, 2.5, 3.1, 1.0, 1.0};
constexpr auto DinoRankPacingDays = [] {
    std::array<double, 49> days{};
    // Each rank takes 0.048 days longer than the one before: 0.024, 0.072, 0.12 and so on, so the
    // first ten take 2.4 days together.
    for (size_t rank = 0; rank < days.size(); ++rank) days[rank] = 0.024 * double(2 * rank + 1);
    return days;
}();

}   // namespace

std::span<const double> SidePacing::Table() const {
    if (world == SimulationOrigin::Beyond) return BeyondRankPacingDays;
    return DinoRankPacingDays;
}

ItemInfo& SidePacing::Rank() const { return **TraitsOf(world).rank; }

// Ranks beyond the table reuse its last entry, so the index stays valid.
double SidePacing::DaysToNextRank() const {
    return Table()[size_t(std::clamp(Rank().OwnedInt(), 0, int(Table().size()) - 1))];
}

bool SidePacing::Open() const {
    const WorldGate& gate = WorldGate::Of(world);
    if (!gate.IsStanding()) return false;
    // The taps are set to the goal before the gate is cracked, in place of clicking it.
    gate.taps->SetOwned(gate.clickGoal);
    return gate.Crack();
}

bool SidePacing::PassDaysForOneRank(double days) {
    if (!IsWorldOpen(world) || Rank().owned() >= double(Table().size() - 1)) return false;
    bankedDays += days;
    if (bankedDays <= DaysToNextRank()) return false;
    // The surplus is dropped: 5 banked days at a price of 0.2 still give one rank and leave
    // nothing.
    bankedDays = 0;
    Rank().ModifyOwned(1);
    TellOfNewRank();
    return true;
}

bool SidePacing::PassDays(double days, int targetRank) {
    if (!IsWorldOpen(world) || targetRank <= 0) return false;
    bankedDays += days;
    double before = Rank().owned();
    // Here the surplus is kept, and several ranks can come at once. One day in Beyond from rank 0
    // pays 0.2 and 0.62, which gives rank 2 and leaves 0.18 banked.
    while (Rank().owned() < targetRank && bankedDays >= DaysToNextRank()) {
        bankedDays -= DaysToNextRank();
        Rank().ModifyOwned(1);
    }
    if (Rank().owned() == before) return false;
    TellOfNewRank();
    return true;
}

void SidePacing::TellOfNewRank() const {
    // Caches and statistics are marked as outdated before the calculator's update is called, so
    // that it doesn't work with values from the old rank.
    ItemInfo::InvalidateCaches();
    upgradeStats().MarkStale();
    if (world == SimulationOrigin::Dinosaurs) CheckReptileUnlock();
    Calculator::CallOnUpdate();
    SaveSystem::QueueSave();
}

// Looks at items of the main simulation only, and gives 0 if none of them asks for a rank in this
// world.
int SidePacing::HighestRequiredRank() const {
    int highest = 0;
    for (const auto& [id, item] : ItemInfo::items()) {
        if (item->origin != SimulationOrigin::MainSimulation) continue;
        highest = std::max(
            highest, world == SimulationOrigin::Beyond ? item->GetRequiredBeyondRank() : item->GetRequiredDinoRank());
    }
    return highest;
}

}   // namespace game
