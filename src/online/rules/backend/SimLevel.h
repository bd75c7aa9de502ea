#pragma once

#include "core/BigNumber.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

// One player's entry on a level board.
struct PlayerSimLevelData {
    PlayerSimLevelData() = default;
    PlayerSimLevelData(BigNumber simulationXP, int playerLevel);

    std::string PlayerId, DisplayName;
    int Rank = 0;
    BigNumber SimulationXP;
    int PlayerLevel = 0;
    std::string DisplayValue = "0";
};

// How level and experience are written into an entity statistic, and read from it. Beta players have a board of their
// own.
class SimLevel {
public:
    static constexpr const char* PLAYER_SIM_LEVEL_STAT_PROD = "player_sim_level_prod";
    static constexpr const char* PLAYER_SIM_LEVEL_STAT_BETA = "player_sim_level_beta";
    static constexpr const char* SIM_XP_LEADERBOARD_NAME_PROD = "sim_xp_leaderboard_prod";
    static constexpr const char* SIM_XP_LEADERBOARD_NAME_BETA = "sim_xp_leaderboard_beta";
    static constexpr const char* COLUMN_NAME_LEVEL = "player_level";
    static constexpr const char* COLUMN_NAME_MANTISSA = "mantissa";
    static constexpr const char* COLUMN_NAME_EXPONENT = "exponent";
    static constexpr const char* BEYOND_COMPLETE_STAT = "beyond_complete";
    static constexpr const char* BEYOND_COMPLETE_LEADERBOARD = "beyond_complete_leaderboard";

    static std::string GetGlobalLeaderboardStat();
    static std::string GetGlobalLeaderboardName();

    // The player's own entry, with the name and the avatar from the preferences.
    static EntityStatistic OwnStatistic(const BigNumber& simulationXP, int level);

    static int64_t ConvertMantissaToLong(double mantissa);   // keeps fifteen decimals
    static double ConvertLongToMantissa(int64_t stored);

    // Both functions ignore case, and answer -1 with a warning if there is no such column.
    static int GetStatisticColumnIndex(const GetStatisticsResponse& response, std::string_view statisticName,
                                       std::string_view columnName);
    static int GetLeaderboardColumnIndex(const Columns& columns, std::string_view columnName);

    // A value that is missing or can't be read is 0.
    static PlayerSimLevelData ParsePlayerSimLevelStatistic(const GetStatisticsResponse& response);

    struct Scores {
        int64_t exponent = 0, mantissaLong = 0;
        int playerLevel = 0;
    };
    static std::optional<Scores> TryParseLeaderboardEntry(const EntityLeaderboardEntry& ranking,
                                                          const Columns& columns);

    static std::string GetDisplayNameFromSimStatMetadata(std::string_view metadata);
    static std::string GetAvatarIconFromSimStatMetadata(std::string_view metadata);
};

}   // namespace game
