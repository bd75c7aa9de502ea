#include "tuning/rules/live/TuningRanks.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "game/rules/StoryUnlocks.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "missions/rules/MissionController.h"
#include "simulations/rules/Worlds.h"

namespace game {

using enum TuningRanks::Sim;

namespace {

engine::Lasting<std::set<int>> pendingBeyondRanks;

ItemInfo& CounterOf(TuningRanks::Sim sim) {
    return sim == Dino ? *"stat_dino_rank"_item : sim == Beyond ? *"stat_beyond_rank"_item : *"stat_ascend"_item;
}

void WinNextBadge() {
    constexpr int FIRST_LEVEL = 2;
    auto next = std::ranges::find_if_not(Badges(), &ItemInfo::OwnsAnyAmountOf);
    if (next != Badges().end()) (*next)->SetOwned(FIRST_LEVEL);
}

void TellTheEconomy() {
    upgradeStats().MarkStale();
    Calculator::SetRateCache();
    Calculator::CallOnUpdate();
}

}   // namespace

double TuningRanks::Of(Sim sim) {
    if (sim == Lock) return Constants::EDITOR_PRIMARY_LOCK_LEVEL;
    return sim == Event ? UniqueBadgeCount() : CounterOf(sim).owned();
}

void TuningRanks::Increment(Sim sim) {
    if (sim == Beyond && Of(sim) >= 1) pendingBeyondRanks->insert(int(Of(sim)));
    if (sim == Lock) ++*Constants::EDITOR_PRIMARY_LOCK_LEVEL;
    else if (sim == Event) WinNextBadge();
    else CounterOf(sim).ModifyOwned(1);
    CompletePendingBeyondRankMissions();
    TellTheEconomy();
}

void TuningRanks::Reset(Sim sim) {
    if (sim == Beyond) pendingBeyondRanks->clear();
    if (sim == Lock) Constants::EDITOR_PRIMARY_LOCK_LEVEL = SetPrimarySimLockLevel();
    else if (sim == Event) std::ranges::for_each(Badges(), [](ItemInfo* badge) { badge->SetOwned(0); });
    else CounterOf(sim).SetOwned(0);
    TellTheEconomy();
}

void TuningRanks::CompletePendingBeyondRankMissions() {
    MissionController* controller = MissionController::GetMissionController();
    if (pendingBeyondRanks->empty() || !GameScene::IsBeyond() || !controller) return;
    CounterOf(Beyond).SetOwned(std::max(Of(Beyond), *pendingBeyondRanks->rbegin() + 1.0));
    if (controller->rankLevel != ItemInfo::GetCurrentRank()) controller->ResetRank();

    int completed = 0;
    for (int pending : std::exchange(*pendingBeyondRanks, {})) {
        if (size_t(pending) > controller->rankRule.size()) continue;
        Rank& rank = controller->rankRule[size_t(pending) - 1];
        for (Mission& mission : rank.missions) mission.complete = true;
        rank.completed = CountBeyondMissionGroups(rank.missions);
        ++completed;
    }
    if (completed > 0)
        engine::LogInfo("Tuning UI marked every mission complete for {} queued Beyond rank(s).", completed);
}

int TuningRanks::CountBeyondMissionGroups(std::span<const Mission> missions) {
    constexpr int MaxBeyondMissionsPerGroup = 3;
    int groups = 0;
    const Mission* first = nullptr;   // the first mission of the present group
    for (const Mission& mission : missions) {
        bool joins = first && first->prizeType == mission.prizeType && first->prizeID == mission.prizeID &&
                     &mission - first < MaxBeyondMissionsPerGroup;
        if (!joins) first = &mission, ++groups;
    }
    return groups;
}

}   // namespace game
