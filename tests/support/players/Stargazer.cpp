#include "support/players/Stargazer.h"

#include "beyond/rules/Beyond.h"
#include "beyond/rules/Constellations.h"
#include "beyond/rules/DispatchManager.h"
#include "items/ItemInfo.h"
#include "missions/rules/MissionController.h"
#include "simulations/rules/Bars.h"

namespace game {

static bool IsAskedFor(const ItemInfo& candidate) {
    using enum DispatchReward::RewardType;
    DispatchReward::RewardType brings = GetDispatchRewards(candidate).front().rewardType;
    std::string_view id = brings == ENERGY      ? "stat_energy"
                          : brings == SENTIENCE ? "stat_sentience"
                                                : candidate.type.c_str();
    return std::ranges::any_of(MissionController::GetMissionController()->missions(),
                               [&](const Mission& goal) { return !goal.complete && goal.reqItemId.Id() == id; });
}

Stargazer::Stargazer() {
    alsoDoes = [this] {
        for (ItemInfo* bar : Bars::All())
            if (Bars::HasRankUp(*bar)) Beyond::ApplyRankUps(*bar);
        TendMissions();
        for (ItemInfo* figure : Constellations::All())
            if (Constellations::Fragments() > 0 && !figure->locked()) Constellations::Light(*figure, 1);
        if (Beyond::IsRankDone() && ItemInfo::GetCurrentRank() < Beyond::LAST_RANK) Beyond::RankUp();
    };
}

void Stargazer::TendMissions() {
    DispatchManager::SkipAheadNodes(STEP);   // dispatched missions go on only with frames
    for (ItemInfo* mission : DispatchManager::All()) DispatchManager::GiveDispatchReward(*mission);
    int slot = DispatchManager::GetFreeSlotIndex();
    if (ItemInfo* next = slot < 0 ? nullptr : Choose()) DispatchManager::StartMission(*next, slot);
}

ItemInfo* Stargazer::Choose() {
    constexpr double UNTIL_THE_NEXT_VISIT = 5.5 * 3600;
    std::vector<ItemInfo*> open;
    for (int tab = 0; tab <= int(DispatchManager::Tab::Lootboxes); ++tab) {
        std::vector<ItemInfo*> listed = DispatchManager::Selectable(DispatchManager::Tab(tab));
        std::erase_if(listed,
                      [](ItemInfo* mission) { return DispatchManager::DurationOf(*mission) > UNTIL_THE_NEXT_VISIT; });
        for (ItemInfo* mission : listed)
            if (IsAskedFor(*mission)) return mission;
        if (!listed.empty()) open.push_back(listed[turn / 7 % listed.size()]);
    }
    return open.empty() ? nullptr : open[turn++ % open.size()];
}

}   // namespace game
