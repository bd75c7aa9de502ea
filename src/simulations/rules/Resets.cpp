#include "simulations/rules/Resets.h"

#include "core/BySimulation.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "items/ItemCards.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionContent.h"
#include "missions/rules/MissionController.h"
#include "nanobots/rules/AutomationManager.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/platform/GameStats.h"
#include "online/rules/telemetry/Analytics.h"
#include "simulations/rules/SideSimulation.h"

namespace game {

namespace {

// -- The items that outlive a reset

// Whether the player has the item in all simulations. Such items outlive any reset of this simulation.
bool IsOfThePlayer(const ItemInfo& item) {
    return item.origin == SimulationOrigin::MainSimulation || ItemDefs::IsMetaVar(item);
}

bool IsOneOf(const ItemInfo& item, std::initializer_list<CategoryType> categories) {
    return std::ranges::count(categories, item.category) > 0;
}

// Whether an item outlives a new rank, with which only the tree grows anew. Cards, constellations and dispatches are
// collected over many ranks.
bool OutlivesRank(const ItemInfo& item) {
    using enum CategoryType;
    return IsOfThePlayer(item) || item.nodeType == NodeType::MANAGER ||
           item.ContainsMetaTag(MetaTag::BEYOND_CONSTELLATION) ||
           IsOneOf(item, {NONE, ACHIEVEMENT, ASCENSION, STAT, GAME_STATE, DISPATCH, STORE});
}

bool IsKeptAchievement(const ItemInfo& item) {
    using enum MetaTag;
    return std::ranges::any_of(std::array{ACHIEVEMENT_STORY, ACHIEVEMENT_SECRET, ACHIEVEMENT_SUPPORTER},
                               [&](MetaTag tag) { return item.ContainsMetaTag(tag); });
}

// Whether an item outlives the way back to rank 1. The player keeps what they have achieved and bought; after a
// prestige also the cards that are hard to get.
bool OutlivesFreshStart(const ItemInfo& item, bool isPrestige) {
    using enum CategoryType;
    if (IsOfThePlayer(item) || IsOneOf(item, {ACHIEVEMENT, STAT, STORE}) || IsKeptAchievement(item)) return true;
    return isPrestige && item.nodeType == NodeType::MANAGER && (IsRare(item) || IsEpic(item));
}

}   // namespace

// Whether an item outlives a new start from the very beginning. The player keeps what they have achieved and bought,
// and the nanobots, which serve in all simulations.
bool IsSparedByReset(const ItemInfo& item) {
    using enum CategoryType;
    return item.type == "a_nano"_id || ItemDefs::IsMetaVar(item) || IsOneOf(item, {ACHIEVEMENT, STAT, STORE}) ||
           IsKeptAchievement(item);
}

// -- Resets to the very beginning

void ResetRunState(ItemInfo& item) {
    item.ForgetCount();
    item.running = item.didShowCutscene = false;
    item.currentLevelReached = item.maxLevelReached = 0;
}

void KeepOnlyVaradodiz() {
    Calculator::SetBank(Cry::MakeC(Calculator::bank().c));
    EconomyLoop::MirrorBank();   // missions read the bank's copy before the next step
    TimeManager::instance().currentKeys().pendingIncome.reset();
}

// -- Resets by ranks

namespace RankResets {

namespace {

void Clear(ItemInfo& item) {
    // Less than 0 stands for what missions have yet to bring.
    if (item.OwnsAnyAmountOf() || !GameScene::IsBeyond()) item.SetOwned(0);
    item.progress = 0;
    std::ranges::fill(item.hasCollected, 0);
    item.scienceStartSlot = -1;
}

void Stop(ItemInfo& item) {
    item.ForgetCount();
    item.running = false;
}

void EmptyBank(std::vector<Cry::FieldSelector> slots) {
    const SimulationTraits& traits = RunningTraits();
    slots.push_back(SideSimulation::MainCurrency().slot);
    Cry bank = Calculator::bank();
    // The income of an absence that the player hasn't taken yet is lost with the bank.
    std::optional<PendingOfflineIncome>& waiting = TimeManager::instance().currentKeys().pendingIncome;
    for (Cry::FieldSelector slot : slots) {
        bank.SetField(slot, 0);
        if (waiting) waiting->amount.SetField(slot, 0);
    }
    if (waiting && waiting->amount.IsZero()) waiting.reset();
    bank.SetField(SideSimulation::MainCurrency().slot, traits.startGift);
    Calculator::SetBank(bank);
    EconomyLoop::MirrorBank();   // missions begin to count from the new bank
}

void BeginRank(Kind kind) {
    ItemInfo::InvalidateCaches();
    Calculator::SetRateCache();
    if (AutomationManager::I) AutomationManager::I->ResetForNewRank();
    OnReset.Raise(kind);

    MissionController& missions = *MissionController::GetMissionController();
    if (kind != Kind::RankUp) {
        const RankRule& written = MissionContent::Ranks(GameScene::Simulation());
        if (!written.ranks.empty()) missions.rankRule = written.ranks;
    }
    missions.ResetRank();
    missions.UpdateMission();
    Calculator::CallOnUpdate();
    PlayerStatistics::SubmitProfileStats(1);
}

}   // namespace

static void ReportRank(const ItemInfo& rank) {
    struct Reports {
        void (*analytics)(const ItemInfo&);
        void (*stats)(int64_t);
    };
    constexpr Reports OF_DINOSAURS{Analytics::LogGameRank, GameStats::MesozoicRankUp};
    constexpr Reports OF_BEYOND{Analytics::LogBeyondRank, GameStats::BeyondRankUp};
    constexpr BySimulation<Reports> REPORTS{.main = OF_DINOSAURS, .beyond = OF_BEYOND};
    REPORTS->analytics(rank);
    REPORTS->stats(int64_t(rank.owned()));
}

void ResetSystemForRank() {
    for (auto& [id, item] : ItemInfo::items()) {
        if (!OutlivesRank(*item)) Clear(*item);
        if (item->category == CategoryType::RANK_STAT && GameScene::IsBeyond()) item->SetOwned(0);
        if (IsOfThePlayer(*item)) continue;
        Stop(*item);
        item->currentLevelReached = 0;
    }
    ItemInfo& rank = **RunningTraits().rank;
    rank.ModifyOwned(1);
    ReportRank(rank);
    EmptyBank(RunningTraits().lostAtRankUp);
    BeginRank(Kind::RankUp);
}

void ResetDinoData(bool isPrestige) {
    for (auto& [id, item] : ItemInfo::items()) {
        if (!OutlivesFreshStart(*item, isPrestige)) Clear(*item);
        if (!IsOfThePlayer(*item)) Stop(*item);
    }
    (*RunningTraits().rank)->SetOwned(1);
    std::vector<Cry::FieldSelector> lost = RunningTraits().lostAtRankUp;
    if (!isPrestige) lost.push_back(Cry::FieldSelector::E);
    EmptyBank(lost);
    BeginRank(isPrestige ? Kind::Prestige : Kind::Everything);
}

}   // namespace RankResets

}   // namespace game
