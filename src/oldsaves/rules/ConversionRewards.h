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

// What an item costs at first, in entropy or else in ideas. A player whose total is this many powers of ten above it
// has outgrown the item.
struct ProgressionCost {
    static constexpr int ProgressionBufferExponent = 10;

    bool isIdeas = false;
    BigNumber BaseCost;

    BigNumber BufferedCost() const { return BaseCost * std::pow(10, ProgressionBufferExponent); }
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
    bool rewardsGranted = false;
};

// For chapters: sums the prizes of all missions that the player has outgrown by far.
namespace PrimaryMissionStatCompensation {

struct QualifiedMission {
    const MissionsV2::Mission* Mission;
    std::string ProgressionItemId;
    ProgressionCost cost;
};

struct Evaluation {
    BigNumber StatTotal, StatTotalIdeas;
    RewardTotals Totals;
    std::vector<QualifiedMission> QualifiedMissions;
    std::vector<std::string> Warnings;
};

std::optional<ProgressionCost> ResolveRuntimeProgressionCost(std::string_view itemId);

using CostResolver = std::function<std::optional<ProgressionCost>(std::string_view itemId)>;
Evaluation Calculate(std::span<MissionsV2::Mission* const> missions, BigNumber statTotal, BigNumber statTotalIdeas,
                     const CostResolver& progressionCostResolver = ResolveRuntimeProgressionCost);
void Log(const Evaluation& evaluation);   // mission by mission

}   // namespace PrimaryMissionStatCompensation

}   // namespace game
