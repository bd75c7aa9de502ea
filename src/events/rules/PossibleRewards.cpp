#include "events/rules/PossibleRewards.h"

#include "engine/system/Options.h"
#include "events/rules/EventRun.h"
#include "missions/rules/MissionController.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"

namespace game {

using enum PossibleRewards::RewardType;
using Kind = Reward::Kind;

static bool PayAlike(const Mission& a, const Mission& b) {
    return a.prizeType == b.prizeType && a.prizeID == b.prizeID;
}

static void CountGroups(PossibleRewards& rewards, std::span<const Mission> missions) {
    constexpr size_t LARGEST_GROUP = 3;
    while (!missions.empty()) {
        size_t size = 1;
        while (size < std::min(missions.size(), LARGEST_GROUP) && PayAlike(missions[0], missions[size])) ++size;
        ++rewards.totalMissions;
        rewards.completedMissions += std::ranges::all_of(missions.first(size), &Mission::complete);
        rewards.collectedMissions += std::ranges::all_of(missions.first(size), &Mission::collected);
        missions = missions.subspan(size);
    }
}

PossibleRewards PossibleRewards::Of(std::span<const Mission> missions, bool inProgress) {
    PossibleRewards rewards;
    std::vector<Reward>& list = rewards.rewardList;
    auto show = [&](RewardType kind, std::string amount) {
        auto entry = std::ranges::find(list, kind, &Reward::reward);
        if (entry == list.end()) list.push_back({kind, std::move(amount)});
        else entry->amt = std::move(amount);
    };
    int64_t varadodiz = 0, logits = 0, collectedLogits = 0;
    for (size_t i = 0; i < missions.size(); ++i) {
        const Mission& mission = missions[i];
        if (i > 0 && PayAlike(missions[i - 1], mission)) continue;
        Reward badge{BADGE, mission.prizeID};
        if (mission.prizeType == Kind::Badge && !std::ranges::count(list, badge)) list.push_back(badge);
        if (mission.prizeType != Kind::Varadodiz && mission.prizeType != Kind::Logits) continue;

        std::optional<int> amount = engine::ReadWholeNumber(mission.prizeID);
        if (!amount) {
            engine::LogWarning("[Events] The prize \"{}\" is no whole number, and is left out", mission.prizeID);
        } else if (mission.prizeType == Kind::Varadodiz) {
            show(RIDUVI, std::to_string(varadodiz += *amount));
        } else {
            logits += *amount;
            if (mission.collected) collectedLogits += *amount;
            show(DURIRE, inProgress ? fmt::format("{}/{}", collectedLogits, logits) : std::to_string(logits));
        }
    }
    auto currency = std::ranges::find_if(list, [](const Reward& entry) { return entry.reward != BADGE; });
    if (currency != list.end()) std::rotate(list.begin(), currency, currency + 1);
    CountGroups(rewards, missions);
    return rewards;
}

PossibleRewards PossibleRewards::Of(const LTEData& event, bool inProgress) {
    if (inProgress && EventRun::Playing()) return Of(MissionController::GetMissionController()->missions(), true);
    if (!event.rankData || event.rankData->ranks.empty()) return {};
    Rank rank = event.rankData->ranks.front();
    const SaveFile::Ranks& saved = SaveSystem::save().eventRanks;
    if (inProgress && !saved.empty()) rank.LoadSaveData(saved.front());
    if (inProgress && EventRun::ChallengeLevel() > 1)
        MissionController::TurnPrizesIntoPoints(rank.missions, EventRun::ChallengeLevel());
    return Of(rank.missions, inProgress);
}

Reward::Kind KindOf(PossibleRewards::RewardType type) {
    return type == RIDUVI ? Reward::Kind::Varadodiz : type == DURIRE ? Reward::Kind::Logits : Reward::Kind::Badge;
}

}   // namespace game
