#include "oldsaves/rules/ConversionRewards.h"

#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "missions/rules/Mission.h"
#include "missions/rules/Prize.h"
#include "oldsaves/rules/MissionsV2Migration.h"
#include "rewards/rules/Grants.h"

namespace game {

using engine::LogInfo;

void GrantAggregatedRewards(const RewardTotals& totals) {
    if (totals.Varadodiz > 0) Grants::GiveUnseen(Reward::Kind::Varadodiz, totals.Varadodiz);
    if (totals.Logits > 0) Grants::GiveUnseen(Reward::Kind::Logits, totals.Logits);
}

std::optional<ProgressionCost> ProgressionCost::Of(std::string_view itemId) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(itemId);
    if (item && item->baseCost.a > 0) return {{false, item->baseCost.a}};
    if (item && item->baseCost.b > 0) return {{true, item->baseCost.b}};
    return {};
}

// --- The old list

PrimaryMissionConversionRewards PrimaryMissionConversionRewards::Capture(std::span<const MissionGroup> missionGroups) {
    PrimaryMissionConversionRewards rewards;
    for (const MissionGroup& group : missionGroups)
        for (const Mission* mission : group.missions)
            if (!mission->collected) rewards.initiallyUncollectedMissions.push_back(mission);
    return rewards;
}

double PrimaryMissionConversionRewards::GetAuthoredRewardAmount(const Mission& mission) {
    double written = BigNumber::Parse(mission.prizeID).value_or(0).ToDouble();
    return written != 0 ? written : mission.prizeAmount;
}

RewardTotals PrimaryMissionConversionRewards::CalculateNewlyCollectedRewards() const {
    RewardTotals totals;
    for (const Mission* mission : initiallyUncollectedMissions) {
        if (!mission->collected) continue;
        ++totals.MissionCount;
        double amount = std::max(GetAuthoredRewardAmount(*mission), 0.0);
        if (mission->prizeType == Reward::Kind::Varadodiz) totals.Varadodiz += amount;
        if (mission->prizeType == Reward::Kind::Logits) totals.Logits += amount;
    }
    return totals;
}

RewardTotals PrimaryMissionConversionRewards::GrantNewlyCollectedRewards() {
    RewardTotals totals = CalculateNewlyCollectedRewards();
    for (const Mission* mission : std::exchange(initiallyUncollectedMissions, {})) {
        if (mission->collected)
            LogInfo("[Primary Mission Conversion] {} x{} | reward={}", mission->reqItemId.Id(), mission->reqAmount,
                    GetAuthoredRewardAmount(*mission));
    }
    LogInfo("[Primary Mission Conversion] Totals: {} Varadodiz, {} Logits.", totals.Varadodiz, totals.Logits);
    GrantAggregatedRewards(totals);
    return totals;
}

// --- Chapters

static void AddPrizes(const MissionsV2::Mission& mission, RewardTotals& totals) {
    ++totals.MissionCount;
    for (const auto& prize : mission.prizes) {
        double amount = prize->amount.ToDouble();
        if (prize->kind == Reward::Kind::Varadodiz) totals.Varadodiz += amount;
        if (prize->kind == Reward::Kind::Logits) totals.Logits += amount;
    }
}

PrimaryMissionStatCompensation::Evaluation PrimaryMissionStatCompensation::Calculate(
    std::span<MissionsV2::Mission* const> missions, BigNumber statTotal, BigNumber statTotalIdeas,
    const CostResolver& progressionCostResolver) {
    Evaluation found;
    auto warn = [&](const std::string& warning) {
        if (std::ranges::count(found.Warnings, warning) > 0) return;
        found.Warnings.push_back(warning);
        LogInfo("[Primary Mission Stat Compensation] WARNING: {}", warning);
    };
    std::set<const MissionsV2::Mission*> seen;
    for (const MissionsV2::Mission* mission : missions) {
        if (!mission || !seen.insert(mission).second || mission->OwnerTrack == MissionsV2::TreeType::FUTURE) continue;
        const std::string& required = MissionsV2Migration::ReqItemId(*mission);
        if (required == "item_the_blackhole"_id) continue;
        const std::string& id = mission->ChapterId.empty() ? required : mission->ChapterId;
        std::optional<ProgressionCost> cost = id.empty() ? std::nullopt : progressionCostResolver(id);
        if (id.empty()) {
            warn("Mission has no chapter or requirement item to evaluate.");
        } else if (!cost || cost->BaseCost <= 0) {
            warn(fmt::format("Could not resolve an entropy or idea base cost for '{}'.", id));
        } else if (cost->IsOutgrown(statTotal, statTotalIdeas)) {
            found.QualifiedMissions.push_back(mission);
            AddPrizes(*mission, found.Totals);
            LogInfo("[Primary Mission Stat Compensation] {} | progression={} | bufferedCost={}", mission->id, id,
                    cost->BufferedCost().ToString());
        }
    }
    LogInfo("[Primary Mission Stat Compensation] Totals: {} Varadodiz, {} Logits.", found.Totals.Varadodiz,
            found.Totals.Logits);
    return found;
}

}   // namespace game
