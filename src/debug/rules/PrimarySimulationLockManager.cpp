/*
 * Takes a player back to the beginning of a lock level. SetMaxValuesBackToTarget leads: it secures
 * a backup, resets the items, missions, predictions and chronos stats, and reboots the simulation
 * last, so that the reboot works on the values set before. What the player then owns comes from
 * one table with a row for each target. Targets that reset the future's cutscenes clear everything
 * behind the breach instead of the level's missions.
 */
#include "debug/rules/PrimarySimulationLockManager.h"

#include "chamber/rules/FutureBreach.h"
#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "economy/TimeTokens.h"
#include "engine/base/Log.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "prestige/rules/RealityReboot.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"

namespace game {

using LockManager = PrimarySimulationLockManager;
using Research = PredictionMatrixResearchManager;

namespace {

// What a player had when a lock level began.
struct Start {
    struct Wealth {
        double metabits, knowledge, entropyEarned, ideasEarned;
    };
    struct Prediction {
        int level, refinements;
    };
    // Without a value, the reset leaves the player's bank and earned totals alone.
    std::optional<Wealth> wealth;
    std::vector<Prediction> holders;   // one for each holder, whose two units both get it
    // The last two are each used twice by ResetTimeTokens: one for entropy and ideas, the other
    // for metabits and knowledge.
    int preload, maxChamberPower, incomeChamberPower, bitChamberPower;
};

const Start* StartOf(LockManager::ResetTarget target) {
    // The order of the rows is the order of the targets, beginning with 1. The table is static
    // because callers keep pointers into it.
    static const Start STARTS[] = {
        {{{5e16, 5e15, 1e99, 1e90}}, {{20, 2}, {10, 0}}, 1, 2, 3, 1},
        {{{5e17, 5e16, 1e115, 1e100}}, {{30, 3}, {10, 1}}, 4, 3, 6, 3},
        {{{5e19, 5e24, 1e124, 1e130}}, {{30, 4}, {20, 2}, {5, 0}}, 8, 4, 9, 6},
        {{{5e27, 5e25, 1e160, 1e145}}, {{40, 5}, {25, 3}, {10, 1}}, 24, 5, 12, 9},
        {std::nullopt, {{50, 6}, {30, 4}, {15, 2}}, 48, 6, 15, 12},
        {{{1e43, 5e40, 1e210, 1e200}}, {{60, 7}, {40, 5}, {25, 3}, {0, 0}}, 72, 7, 18, 15},
    };
    // Target 0 wraps round to the largest size_t and so fails the range test, just like target 7
    // or a negative one. All of them give null.
    size_t index = size_t(target) - 1;
    return index < std::size(STARTS) ? &STARTS[index] : nullptr;
}

void RemoveByPrefix(auto& map, std::string_view prefix) {
    // The keys are copied first, because removing entries while walking the map could upset the
    // loop.
    std::vector<std::string> keys;
    for (const auto& [key, value] : map)
        if (key.starts_with(prefix)) keys.push_back(key);
    for (const std::string& key : keys) map.Remove(key);
}

void SetWealth(const Start::Wealth& wealth) {
    // Starts from the current bank, so that only metabits and knowledge are replaced and the other
    // amounts, such as Varadodiz in `c`, stay.
    Cry bank = Calculator::bank();
    bank.d = wealth.metabits;
    bank.g = wealth.knowledge;
    Calculator::RestoreBank(bank);
    Calculator::statTotal = wealth.entropyEarned;
    Calculator::statTotalIdeas = wealth.ideasEarned;
}

std::vector<MissionsV2::Chapter>& FutureTrack() {
    return primaryMissions()->Unit().Track(MissionsV2::TreeType::FUTURE);
}

// Keeps the search below from spreading into other simulations, or into categories such as STORE
// that may merely require a node behind the breach.
bool StandsInMainTree(const ItemInfo& item) {
    using enum CategoryType;
    constexpr std::array KINDS = {UPGRADE, RESEARCH, UPGRADE_TECH, RESEARCH_TECH, TROPHY, GLITCH};
    return item.origin == SimulationOrigin::MainSimulation && std::ranges::find(KINDS, item.category) != KINDS.end();
}

// The future's chapters and garden, and all that grows out of them or out of the last nodes before the breach.
ItemDefs::IdSet BehindTheBreach() {
    // The ids gathered before the loop are taken as they are; StandsInMainTree is asked only about
    // items that the loop adds.
    ItemDefs::IdSet ids = ItemDefs::SpecialBorderItemIDs();
    ids.insert({"tech_singularity"_id, "k_real_singularity"_id, "item_the_future"_id, "stat_future_click_progress"_id,
                "stat_future_rock_ghost_reveal_progress"_id, "stat_singularity_shard"_id});
    for (auto nodes : {FutureBreach::FirstTraits(), FutureBreach::WorryingNodes()})
        for (std::string_view id : nodes) ids.emplace(id);
    for (const MissionsV2::Chapter& chapter : FutureTrack()) {
        for (const std::string& id : {chapter.chapterId, chapter.itemIdStart, chapter.itemIdEnd}) {
            ids.insert(id);
            if (const std::string* glitch = ItemDefs::LinkedGlitchNodes().Find(id)) ids.insert(*glitch);
        }
    }
    // Repeats until a pass adds nothing, since an item may come up before the one it requires. If
    // C needs B and B needs a known id, but C is visited first, the first pass adds B, the second
    // C, and a third finds no more. The set only grows, so this ends.
    for (size_t before = 0; std::exchange(before, ids.size()) != ids.size();) {
        for (auto& [id, item] : ItemInfo::items()) {
            // One requirement inside the set is enough, even if the item has others outside it.
            bool isBehind = item->ContainsMetaTag(MetaTag::FUTURE_GARDEN) ||
                            std::ranges::any_of(item->required, [&](const Req& req) { return ids.contains(req.id); });
            if (isBehind && StandsInMainTree(*item)) ids.insert(id);
        }
    }
    // These nodes were needed in the set to find what grows out of them, but aren't to be reset
    // themselves. Removing them before the loop would lose their dependents.
    for (std::string_view id : FutureBreach::WorryingNodes()) ids.erase(std::string(id));
    return ids;
}

void ResetFutureItem(ItemInfo& item) {
    item.SetOwned(0);
    item.progress = item.dVar3 = item.dVar4 = 0;
    item.didShowCutscene = false;
}

}   // namespace

bool LockManager::IsOffered() { return !Constants::IsProduction() && PlayerLevel::currentLevel() >= 85; }

// The owned level is one ahead of the target: 3 owned means target 2. With none owned the result
// is -1, for which StartOf has no row.
LockManager::ResetTarget LockManager::CurrentTarget() { return ResetTarget("primary_lock_level"_item->OwnedInt() - 1); }

bool LockManager::SetMaxValuesBackToTarget(ResetTarget target) const {
    TimeManager::instance().TakeOfflineIncome();   // otherwise the reboot takes it, and saves before the reset is done
    // The game is saved first, so that the backup copy holds the present state. If either step
    // fails, only the offline income has been taken and the reset hasn't begun.
    if (!SaveSystem::SaveGameAndWait() || !SaveFileIO::MakeSaveBackupCopy("BeforeLockLevelReset", true)) {
        engine::LogError("The backup before the reset to a lock level can't be written; nothing is reset");
        return false;
    }
    "stat_total_player_level"_item->SetOwned(1);
    "stat_total_exp_spent_on_player_level_fills"_item->SetOwned(0);
    ResetRealityEngine(int(target));
    if (const Start* start = StartOf(target); start && start->wealth) SetWealth(*start->wealth);
    // Only one of the two runs, and both must come before the reboot. ResetPredictionMatrix asks
    // the same question again to choose its levels.
    if (ShouldResetFutureCutscenes(target)) ResetFutureToPreBreach();
    else ResetMissions(target);
    ResetPredictionMatrix(target);
    ResetTimeTokens(target);
    // The reboot pays nothing for the run that ends here: the bank already holds what the level began with.
    for (const char* id :
         {"stat_entropy_this_sim"_id, "stat_total_entropy_bit_fill_count"_id, "stat_total_entropy_bits_on_reboot"_id,
          "stat_idea_this_sim"_id, "stat_total_idea_bit_fill_count"_id, "stat_total_idea_bits_on_reboot"_id})
        ItemInfo::FindItem(id).SetOwned(0);
    // Comes last, because the amounts set above are what it has to start from.
    AssendReset::BigResetWithoutTransition();
    return true;
}

void LockManager::ResetRealityEngine(int simLevelLock) {
    using enum EffectMetaType;
    // Takes this level and all later ones: for 2, items that need lock level 2 or 3 are reset, and
    // those that need only 1 are kept.
    auto isOfLevel = [&](const Req& req) { return req.id == "primary_lock_level"_id && req.need >= simLevelLock; };
    for (auto& [id, item] : ItemInfo::items()) {
        // These items have paid once, and would pay again.
        bool isGift = item->ContainsEffect(FREE_LOGITS) || item->ContainsEffect(FREE_VARADODIZ) ||
                      item->ContainsEffect(FREE_LEVEL_POINT);
        // Purchases with real value to the player stay, whatever level they need, and so do the
        // gifts.
        if (!isGift && !IsPremiumPurchase(*item) && std::ranges::any_of(item->required, isOfLevel)) item->SetOwned(0);
    }
}

void LockManager::ResetMissions(ResetTarget target) {
    // This target's missions are the end of the FUTURE track, so they are taken back here; the
    // other targets are left to the mission controller.
    if (target != ResetTarget::AugmentedHumans) return primaryMissions()->ResetPrimarySimMissons(int(target));
    auto& track = FutureTrack();
    // If the chapter isn't in the track, the range is empty and no mission is taken back.
    auto first = std::ranges::find(track, "k_augmented_human"_id, &MissionsV2::Chapter::chapterId);
    for (MissionsV2::Chapter& chapter : std::ranges::subrange(first, track.end()))
        std::ranges::for_each(chapter.missions, MissionsV2::TakeBackMission);
    primaryMissions()->CheckMissionProgress();
}

void LockManager::ResetFutureToPreBreach() {
    for (MissionsV2::Chapter& chapter : FutureTrack()) {
        chapter.missingFromSave = false;
        for (MissionsV2::Mission& mission : chapter.missions) {
            ResetMission(mission);
            mission.missingFromSave = false;
            for (MissionsV2::Objective& objective : mission.objectives) {
                // Cleared together with the value, so that the 0 isn't taken for a captured
                // baseline.
                objective.statBaselineCaptured = false;
                objective.statBaselineValue = 0;
            }
        }
    }
    for (const std::string& id : BehindTheBreach()) {
        ItemInfo* item = ItemInfo::FindItemOrNull(id);
        // Some ids come from chapters and fixed lists, so one without an item is passed over.
        // Premium purchases are kept here as well.
        if (!item || IsPremiumPurchase(*item)) continue;
        ResetFutureItem(*item);
        // A stat that belongs to the item goes back with it, or it would still show the old
        // progress.
        if (ItemInfo* most = Calculator::GetFactoryStat(id)) ResetFutureItem(*most);
    }
    "stat_future_breach_progress"_item->SetOwned(1);
    // Both keys are used as prefixes, so longer keys that begin with them are removed, too.
    for (const char* keys : {PredictionMatrix::SpaceIntroStateKey, PredictionMatrix::ShardMaterializedStateKeyPrefix})
        RemoveByPrefix(SaveSystem::statesDictionary(), keys);
}

void LockManager::ResetPredictionMatrix(ResetTarget target) const {
    // AfterResearchChange, its counterpart, comes at the end of ResetTimeTokens. The two functions
    // therefore belong together, in this order.
    TickController::BeforeResearchChange();
    RemoveByPrefix(TimerManager::timers(), Research::StateKeyPrefix);
    RemoveByPrefix(SaveSystem::statesDictionary(), Research::StateKeyPrefix);
    for (const auto& unit : PredictionMatrixResearchDefinitions::All())
        ResetFutureItem(ItemInfo::FindItem(unit.ItemId));
    for (const auto& holder : PredictionMatrix::HolderDefinitions())
        ItemInfo::FindItem(holder.SectionItemId).SetOwned(0);   // the reboot claims each future whose shard is there

    // Null leaves all predictions as cleared above, either because the future is reset as a whole
    // or because the target has no row.
    const Start* start = ShouldResetFutureCutscenes(target) ? nullptr : StartOf(target);
    // For target 2, both units of the first holder get level 30 with 3 refinements, those of the
    // second level 10 with 1, and later holders get nothing. A row must not have more holders than
    // HolderDefinitions, since the index isn't checked.
    for (size_t holder = 0; start && holder < start->holders.size(); ++holder) {
        for (PredictionMatrixUnitType unit : PredictionMatrix::HolderDefinitions()[holder].UnitTypes)
            SetPredictionLevel(unit, start->holders[holder].level, start->holders[holder].refinements);
    }
    research().RefreshAfterBetaTimeJump();
    SaveSystem::QueueSaveAtEndOfFrame();
}

void LockManager::ResetTimeTokens(ResetTarget target) {
    // A target without a row uses the zeroed `none`, so its chamber and preload levels all become
    // 0.
    const Start none{}, &start = StartOf(target) ? *StartOf(target) : none;
    // For target 3 this gives preload 8, chamber maximum 4, 9 for both entropy and ideas, and 6
    // for both metabits and knowledge. The tick run is set one ahead of stat_ascend, so 12 ascends
    // give 13.
    const std::pair<const char*, double> amounts[] = {
        {"stat_chronos_power_level"_id, 0},
        {"stat_chronos_idea_knowledge_power_level"_id, 0},
        {"stat_chronos_entropy_metabit_power_level"_id, 0},
        {"stat_chronos_time_crystals_level"_id, 0},
        {"stat_chronos_preload_level"_id, start.preload},
        {"stat_chronos_max_chamber_power_level"_id, start.maxChamberPower},
        {"stat_chronos_entropy_chamber_power_level"_id, start.incomeChamberPower},
        {"stat_chronos_idea_chamber_power_level"_id, start.incomeChamberPower},
        {"stat_chronos_metabit_chamber_power_level"_id, start.bitChamberPower},
        {"stat_chronos_knowledge_chamber_power_level"_id, start.bitChamberPower},
        {"stat_chronos_ticks"_id, 0},
        {"stat_chronos_ticks_earned"_id, 0},
        {"stat_chronos_tick_speed"_id, 0},
        {"stat_chronos_tick_yield"_id, 0},
        {"stat_chronos_tick_run"_id, "stat_ascend"_item->owned() + 1},
        {"stats_chronos_ticks_lifetime"_id, 2},
    };
    for (auto [id, amount] : amounts) {
        ItemInfo::FindItem(id).SetOwned(amount);
        // This also clears the progress of stat_chronos_ticks_earned, which is why its real value,
        // the seconds of the current simulation, is set only after the loop.
        ItemInfo::FindItem(id).progress = 0;
    }
    "stat_chronos_ticks_earned"_item->progress = TimeManager::instance().totalCurSim().Seconds();
    // Ends the change that ResetPredictionMatrix began, and has to wait until all the levels above
    // are in place.
    TickController::AfterResearchChange();
    SaveSystem::QueueSaveAtEndOfFrame();
}

}   // namespace game
