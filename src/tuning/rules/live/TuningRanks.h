#pragma once

namespace game {

struct Mission;

// Ranks and counts that a tuner sets by hand.
class TuningRanks {
public:
    enum class Sim { Lock, Event, Dino, Beyond, Primary };
    static double Of(Sim sim);
    static void Increment(Sim sim);
    static void Reset(Sim sim);

    // The missions of each rank of the Beyond that was passed over are marked as complete, as soon as the Beyond runs.
    static void CompletePendingBeyondRankMissions();
    static int CountBeyondMissionGroups(std::span<const Mission> missions);
};

}   // namespace game
