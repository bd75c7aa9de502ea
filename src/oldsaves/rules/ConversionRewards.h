#pragma once

#include "core/BigNumber.h"

namespace MissionsV2 {
struct Mission;
}

// Two ways to pay a player for missions that a conversion completes on their behalf. No conversion pays today; the
// debug menu does.
namespace game {

struct Mission;
struct MissionGroup;

struct RewardTotals {
    int MissionCount = 0;
    double Varadodiz = 0, Logits = 0;
};
void GrantAggregatedRewards(const RewardTotals& totals);

struct ProgressionCost {
    bool isIdeas = false;
    BigNumber BaseCost;

    BigNumber BufferedCost() const { return BaseCost * 1e10; }
    bool IsOutgrown(BigNumber statTotal, BigNumber statTotalIdeas) const {
        return (isIdeas ? statTotalIdeas : statTotal) >= BufferedCost();
    }
};

// For the list of missions that came before chapters: pays for missions that were open when this record was made, and
// are collected now.
class PrimaryMissionConversionRewards {
public:
    static PrimaryMissionConversionRewards Capture(std::span<const MissionGroup> missionGroups);

    RewardTotals CalculateNewlyCollectedRewards() const;
    RewardTotals GrantNewlyCollectedRewards();   // pays only once
    static double GetAuthoredRewardAmount(const Mission& mission);

private:
    std::vector<const Mission*> initiallyUncollectedMissions;   // must outlive this record
};

// For chapters: sums the prizes of all missions that the player has outgrown by far.
namespace PrimaryMissionStatCompensation {

struct Evaluation {
    RewardTotals Totals;
    std::vector<const MissionsV2::Mission*> QualifiedMissions;
    std::vector<std::string> Warnings;
};

// The first price of an item, in entropy or else in ideas.
std::optional<ProgressionCost> ResolveRuntimeProgressionCost(std::string_view itemId);

using CostResolver = std::function<std::optional<ProgressionCost>(std::string_view itemId)>;
// Logs what it finds, mission by mission.
Evaluation Calculate(std::span<MissionsV2::Mission* const> missions, BigNumber statTotal, BigNumber statTotalIdeas,
                     const CostResolver& progressionCostResolver = ResolveRuntimeProgressionCost);

}   // namespace PrimaryMissionStatCompensation

}   // namespace game
