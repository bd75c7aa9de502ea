#pragma once

#include "engine/base/Event.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

class BigNumber;
class ItemInfo;

// Keeps the player's statistics at the backend in step with the save, and a copy of what the backend has.
class PlayerStatistics {
public:
    static constexpr const char* STAT_EVT_PROG = "evt_prog";
    static constexpr const char* STAT_EVT_POS = "evt_pos";
    static constexpr const char* STAT_MISSION_TOTAL = "mission_total";
    static constexpr const char* STAT_MISSION_FINAL = "mission_final";
    static constexpr const char* STAT_PROD_CUR_A = "evt_prod_cur_a";
    static constexpr const char* STAT_MISSION_COMPLETE = "mission_complete";
    static constexpr const char* STAT_EVT_BEGIN_TIME = "evt_begin_timestamp";   // in minutes since 1970
    static constexpr const char* STAT_EVT_LOCAL_PLAYTIME = "evt_local_playtime";
    static constexpr const char* STAT_EVT_BADGE_BOOST = "evt_badge_boost_percent";
    static constexpr const char* STAT_EVT_CUBES_SPENT = "evt_cubes_spent";
    static constexpr const char* STAT_EVT_TIMEWARPS_USED = "evt_timewarps_used";
    static constexpr const char* STAT_LASTACTIVE_TIMESTAMP = "lastactive_timestamp";   // in minutes since 1970
    static constexpr const char* STAT_DINOPRESTIGE = "dinoprestige";
    static constexpr const char* STAT_ACH_MAIN = "ach_main";
    static constexpr const char* STAT_ACH_DINO = "ach_dino";
    static constexpr const char* STAT_ACH_BEYOND = "ach_beyond";
    static constexpr const char* STAT_ACH_STARS = "ach_stars";
    static constexpr const char* STAT_CUR_VARADODIZ = "current_varadodiz";
    static constexpr const char* STAT_IS_BETA = "is_beta";
    static constexpr const char* STAT_GIFT_VARADODIZ = "gift_cubes";
    static constexpr const char* STAT_GIFT_LOGIT = "gift_logits";
    // These statistics start over, with a new version, whenever an event does.
    static constexpr std::array OF_ONE_EVENT = {STAT_EVT_PROG, STAT_EVT_POS, STAT_MISSION_FINAL, STAT_PROD_CUR_A};

    // --- Posting

    // Posts the statistics of the player's profile after a delay. A later call replaces the delay.
    static void SubmitProfileStats(double delaySeconds);
    static void SubmitProfileStatsNow();   // posts only what has changed
    static void CountDown(double seconds);

    // `getPlayerStatsAfterPost` reads the profile again afterwards.
    static void LogHighScoreStatistic(std::string stat, int score, bool getPlayerStatsAfterPost = false);
    static void LogHighScoreStatistics(std::vector<StatisticUpdate> stats, bool getPlayerStatsAfterPost = false);

    // Brings the player's own figures up to what the running game says.
    static void ReadFromGame(std::vector<StatisticValue>& statistics);

    // --- The copy of what the backend has

    static void GetPersonalStatistics();
    static const StatisticValue* FindStatByName(std::string_view statName);   // null when the backend has none
    static void SetLocalStatValueByName(std::string_view statName, int newValue);
    static bool IsBetaPlayer();
    static void Forget();   // to be called when another player has logged in

    // Copies the statistics into BackendLogin::playerInfo, and raises OnSynced for rooms that look for gifts or show
    // the player.
    static void SyncLocalPlayerWithServerStats();
    inline static engine::Event<> OnSynced;

    static void FindLatestVersionOfStat(std::string stat);
    static void OnFindLatestVersionComplete(const std::string& stat, int version);
    static int LatestVersion(std::string_view stat);   // -1 until it is known

    // --- Values packed into one whole number

    static BigNumber TotalMetabits();   // including those of this run
    static int encode(double number);   // exponent × 1,000,000 + six leading digits
    static double decode(int packed);
    static int encodeBadge(int first, int second, int third);   // two digits for each level
    static int Clamped(double value);

    // --- Called by nobody today

    static int encodeBadgeMini(int level) { return encodeBadge(level, 0, 0); }
};

}   // namespace game
