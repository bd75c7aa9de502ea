#include "save/LegacyProtocolConversion.h"

#include "items/ItemInfo.h"

namespace game {

using namespace SaveFilterUtil;

namespace {

using Keys = std::set<std::string_view>;

const Keys RejectMetaVars = {"a_nano_buy",
                             "stat_ascend",
                             "stat_time_this_sim",
                             "stat_entropy_this_sim",
                             "stat_idea_this_sim",
                             "stat_total_entropy_bit_fill_count",
                             "stat_total_idea_bit_fill_count",
                             "stat_total_entropy_spent_on_fills_so_far",
                             "stat_total_ideas_spent_on_fills_so_far",
                             "stat_total_entropy_bits_on_reboot",
                             "stat_total_idea_bits_on_reboot",
                             "stat_total_player_level",
                             "stat_total_exp_spent_on_player_level_fills",
                             "re_first_reboot_started",
                             "stat_bonus_level_points",
                             "stat_level_points",
                             "achievement_first_tech",
                             "stat_future_breach_progress",
                             "stat_future_click_progress",
                             "stat_future_rock_ghost_reveal_progress"};
// The last three tell of a reboot that is under way: there is none in the new game.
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
                               "sim_score_entropy",
                               "sim_score_Idea",
                               "sim_score_ideas",
                               "isAscending",
                               "pendingBrokenChamber",
                               "pendingNanobotTutorial"};
const Keys AcceptCustomVars = {"rebirth_entropy",
                               "rebirth_idea",
                               "rebirth_simspeed",
                               "rebirth_simspeed_gifted",
                               "stat_main_simulation_reset_count",
                               "achievement_tut_riduvi",
                               "item_the_rock",
                               "item_exploration_hub",
                               "item_the_blackhole",
                               "s_rock_click",
                               "gs_beyond_click",
                               "gs_explore_click",
                               "item_error",
                               "item_raw_text",
                               "item_the_rock_after",
                               "item_the_blackhole_after",
                               "effect_dino_speed",
                               "effect_beyond_speed",
                               "effect_badge_speed"};
const Keys KeepMainItems = {"rebirth_entropy", "rebirth_idea", "rebirth_simspeed"};

bool Filter_StateVar(const std::string& key) { return key.starts_with("horizon_"); }
bool Filter_MetaVar(const std::string& key) { return Filter_StateVar(key) || RejectMetaVars.contains(key); }
bool Filter_GameTimer(const std::string& key) { return key == "horizon_research_timer"; }

bool Filter_CustomVar(const std::string& key) {
    if (AcceptCustomVars.contains(key)) return Accept;
    if (RejectCustomVars.contains(key)) return Reject;
    const ItemInfo* item = ItemInfo::FindItemOrNull(key);
    return item && item->category != CategoryType::STORE;
}

bool Filter_MainItems(const std::string& key) {
    if (KeepMainItems.contains(key)) return Accept;
    const ItemInfo* item = ItemInfo::FindItemOrNull(key);
    if (!item) {
        engine::LogWarning("iteminfo not found for mainitem: '{}'", key);
        return Accept;
    }
    using enum CategoryType;
    return item->category != ACHIEVEMENT && item->category != STAT && item->category != STORE;
}

}   // namespace

SaveFile LegacyProtocolConversion::DoActualLegacyProtocolConversion(const SaveFile& fromSave) {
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
