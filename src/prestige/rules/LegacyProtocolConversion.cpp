/*
 * Turns a save into the one that a new main simulation starts from. Each map of the save passes
 * through its own filter, which looks at the key alone, while ranks and primary missions are
 * dropped whole. Fixed key lists decide first, and for the remaining custom variables and main
 * items the category in the item registry decides. The filters answer true for an entry that is to
 * go, as Reject is true.
 */
#include "prestige/rules/LegacyProtocolConversion.h"

#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"

namespace game {

using namespace SaveFilterUtil;

namespace {

using Keys = std::set<std::string_view>;

// These are compared as whole keys. Meta variables that are neither here nor begin with horizon_
// stay, so a new value that belongs to one run must be added.
const Keys RejectMetaVars = {"a_nano_buy"_id,
                             "stat_ascend"_id,
                             "stat_time_this_sim"_id,
                             "stat_entropy_this_sim"_id,
                             "stat_idea_this_sim"_id,
                             "stat_total_entropy_bit_fill_count"_id,
                             "stat_total_idea_bit_fill_count"_id,
                             "stat_total_entropy_spent_on_fills_so_far"_id,
                             "stat_total_ideas_spent_on_fills_so_far"_id,
                             "stat_total_entropy_bits_on_reboot"_id,
                             "stat_total_idea_bits_on_reboot"_id,
                             "stat_total_player_level"_id,
                             "stat_total_exp_spent_on_player_level_fills"_id,
                             "re_first_reboot_started"_id,
                             "stat_bonus_level_points"_id,
                             "stat_level_points"_id,
                             "achievement_first_tech"_id,
                             "stat_future_breach_progress"_id,
                             "stat_future_click_progress"_id,
                             "stat_future_rock_ghost_reveal_progress"_id};
// The last five tell of the time that the player was away in this run, of a reboot that is under way, and of income
// that nobody has taken: the new game has none of them.
const Keys RejectCustomVars = {"bank",
                               "bank_b",
                               "bank_d",
                               "bank_g",
                               "bank_h",
                               "prestige",
                               "prestigeCurGame",
                               "statTotal",
                               "statTotalIdeas",
                               "totalTimeCurSim",
                               "sim_score_entropy"_id,
                               "sim_score_Idea",
                               "sim_score_ideas"_id,
                               "offlineTimeCurSim",
                               "isAscending",
                               "pendingBrokenChamber",
                               "pendingNanobotTutorial",
                               "pendingIncome"};
// These stay whatever category their item has, because this list is asked before the other one and
// before the registry. A key in both lists would be kept.
const Keys AcceptCustomVars = {"rebirth_entropy"_id,
                               "rebirth_idea"_id,
                               "rebirth_simspeed"_id,
                               "rebirth_simspeed_gifted"_id,
                               "stat_main_simulation_reset_count"_id,
                               "achievement_tut_riduvi"_id,
                               "item_the_rock"_id,
                               "item_exploration_hub"_id,
                               "item_the_blackhole"_id,
                               "s_rock_click",
                               "gs_beyond_click"_id,
                               "gs_explore_click"_id,
                               "item_error"_id,
                               "item_raw_text"_id,
                               "item_the_rock_after"_id,
                               "item_the_blackhole_after"_id,
                               "effect_dino_speed"_id,
                               "effect_beyond_speed"_id,
                               "effect_badge_speed"_id};
// These three stand in the list above, too, so they survive in both maps. MegaResetLogic raises
// rebirth_simspeed only where the converted record still has an entry for it; an entry that was
// dropped here would not come back.
const Keys KeepMainItems = {"rebirth_entropy"_id, "rebirth_idea"_id, "rebirth_simspeed"_id};

bool Filter_StateVar(const std::string& key) { return key.starts_with("horizon_"); }
bool Filter_MetaVar(const std::string& key) { return Filter_StateVar(key) || RejectMetaVars.contains(key); }
// Only this one timer goes. Another timer whose key begins with horizon_ would stay, unlike a
// state variable.
bool Filter_GameTimer(const std::string& key) { return key == "horizon_research_timer"; }

bool Filter_CustomVar(const std::string& key) {
    if (AcceptCustomVars.contains(key)) return Accept;
    if (RejectCustomVars.contains(key)) return Reject;
    // The result is true, and so Reject, for a known item that is neither of a store nor an
    // achievement. A key that names no item is kept, which is why run values without an item must
    // stand in the reject list. It also means that the registry has to be filled before a
    // conversion, or too much would stay.
    const ItemInfo* item = ItemInfo::FindItemOrNull(key);
    return item && item->category != CategoryType::STORE && item->category != CategoryType::ACHIEVEMENT;
}

// Unlike the custom variables, statistics stay here. The entry of a statistic can thus survive
// among the main items while its custom variable of the same key is dropped.
bool Filter_MainItems(const std::string& key) {
    if (KeepMainItems.contains(key)) return Accept;
    const ItemInfo* item = ItemInfo::FindItemOrNull(key);
    if (!item) {
        // An unknown item is reported but kept, so an entry that the registry can't judge is not
        // lost.
        engine::LogError("iteminfo not found for mainitem: '{}'", key);
        return Accept;
    }
    using enum CategoryType;
    if (item->category != ACHIEVEMENT && item->category != STAT && item->category != STORE) return Reject;
    engine::LogInfo("keeping mainitem: {}", key);
    return Accept;
}

}   // namespace

SaveFile::Ranks SaveFilterUtil::FilteredRankSDListCopy(const SaveFile::Ranks& source,
                                                       bool (*filterFunc)(const RankSaveData&),
                                                       bool (*filterMissionFunc)(const RankSaveData&,
                                                                                 const MissionSaveData&)) {
    // Without a rank filter the whole source comes back, and a mission filter is then not asked at
    // all.
    if (!filterFunc) return source;
    SaveFile::Ranks copy;
    for (const RankSaveData& rank : source) {
        if (filterFunc(rank) == Reject) continue;
        copy.push_back(rank);
        if (!filterMissionFunc) continue;
        // The filter gets the rank of the source, not the copy. It can therefore look at the
        // rank's full mission list while missions are being erased from the copy.
        std::erase_if(copy.back().missions, [&](const auto& mission) { return filterMissionFunc(rank, mission); });
    }
    return copy;
}

SaveFile LegacyProtocolConversion::DoActualLegacyProtocolConversion(const SaveFile& fromSave) {
    // Starting from a full copy means that fields not named below go over unchanged. A new field
    // of the save that belongs to one run has to be cleared here. The filters read from the
    // source, which stays as it was.
    SaveFile save = fromSave;
    save.metaVars = FilteredCopy(fromSave.metaVars, Filter_MetaVar);
    save.customVars = FilteredCopy(fromSave.customVars, Filter_CustomVar);
    save.mainItems = FilteredCopy(fromSave.mainItems, Filter_MainItems);
    save.mainRanks.clear();
    save.primaryMissions.reset();
    save.timers = FilteredCopy(fromSave.timers, Filter_GameTimer);
    save.stateVars = FilteredCopy(fromSave.stateVars, Filter_StateVar);
    return save;
}

}   // namespace game
