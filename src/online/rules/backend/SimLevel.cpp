#include "online/rules/backend/SimLevel.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/base/Digits.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/text/scripts/Clusters.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/ReadableNumbers.h"

namespace game {

using namespace engine;

namespace {

constexpr double MANTISSA_SCALE = 1e15;
constexpr size_t NAME_LENGTH = 26, AVATAR_LENGTH = 20;
constexpr std::string_view SEPARATOR = "||";

int FindColumn(const Columns& columns, std::string_view name) {
    auto found = std::ranges::find(columns, ToLower(name), ToLower);
    return found == columns.end() ? -1 : int(found - columns.begin());
}

template <class Integer>
std::optional<Integer> ScoreAt(const std::vector<std::string>& scores, int column) {
    return column >= 0 && size_t(column) < scores.size() ? ReadInteger<Integer>(scores[size_t(column)]) : std::nullopt;
}

}   // namespace

PlayerSimLevelData::PlayerSimLevelData(BigNumber simulationXP, int playerLevel)
    : SimulationXP(simulationXP),
      PlayerLevel(playerLevel),
      DisplayValue(MakeReadableNumber(simulationXP, {.compact = true})) {}

std::string SimLevel::GetGlobalLeaderboardStat() {
    return PlayerStatistics::IsBetaPlayer() ? PLAYER_SIM_LEVEL_STAT_BETA : PLAYER_SIM_LEVEL_STAT_PROD;
}

std::string SimLevel::GetGlobalLeaderboardName() {
    return PlayerStatistics::IsBetaPlayer() ? SIM_XP_LEADERBOARD_NAME_BETA : SIM_XP_LEADERBOARD_NAME_PROD;
}

EntityStatistic SimLevel::OwnStatistic(const BigNumber& simulationXP, int level) {
    std::string name = PlayerPrefsUtil::GetString("PlayerName");
    std::string avatar = ProfileIconManager::Table().CanonicalizeForPublish(
        PlayerPrefsUtil::GetString("PlayerAvatarUrl"), AVATAR_LENGTH);
    return {GetGlobalLeaderboardStat(),
            {std::to_string(level), std::to_string(ConvertMantissaToLong(simulationXP.Mantissa())),
             std::to_string(simulationXP.Exponent())},
            fmt::format("{}{}{}", FirstClusters(name, NAME_LENGTH), SEPARATOR, avatar)};
}

int64_t SimLevel::ConvertMantissaToLong(double mantissa) {
    double stored = std::nearbyint(mantissa * MANTISSA_SCALE);
    return std::abs(stored) < 9.2e18 ? int64_t(stored) : std::numeric_limits<int64_t>::min();
}

double SimLevel::ConvertLongToMantissa(int64_t stored) { return double(stored) / MANTISSA_SCALE; }

int SimLevel::GetStatisticColumnIndex(const GetStatisticsResponse& response, std::string_view statisticName,
                                      std::string_view columnName) {
    auto columns = response.ColumnDetails.find(statisticName);
    int index = columns == response.ColumnDetails.end() ? -1 : FindColumn(columns->second, columnName);
    if (index < 0) LogWarning("Could not find column '{}' in statistic '{}'", columnName, statisticName);
    return index;
}

int SimLevel::GetLeaderboardColumnIndex(const Columns& columns, std::string_view columnName) {
    int index = FindColumn(columns, columnName);
    if (index < 0) LogWarning("Could not find leaderboard column '{}'", columnName);
    return index;
}

PlayerSimLevelData SimLevel::ParsePlayerSimLevelStatistic(const GetStatisticsResponse& response) {
    std::string name = GetGlobalLeaderboardStat();
    auto found = response.Statistics.find(name);
    if (found == response.Statistics.end()) {
        LogWarning("!!!! No Stats for Sim Level, returning empty");
        return {};
    }
    const std::vector<std::string>& scores = found->second.Scores;
    if (scores.size() < 3) {
        LogWarning("!!!! No Scores found for player, returning empty");
        return {};
    }
    int exponent = GetStatisticColumnIndex(response, name, COLUMN_NAME_EXPONENT);
    int mantissa = GetStatisticColumnIndex(response, name, COLUMN_NAME_MANTISSA);
    int level = GetStatisticColumnIndex(response, name, COLUMN_NAME_LEVEL);
    if (std::min({exponent, mantissa, level}) < 0) {
        LogError("Could not resolve column indices");
        return {};
    }
    BigNumber experience(ConvertLongToMantissa(ScoreAt<int64_t>(scores, mantissa).value_or(0)),
                         ScoreAt<int64_t>(scores, exponent).value_or(0));
    return {experience, ScoreAt<int>(scores, level).value_or(0)};
}

std::optional<SimLevel::Scores> SimLevel::TryParseLeaderboardEntry(const EntityLeaderboardEntry& ranking,
                                                                   const Columns& columns) {
    if (ranking.Scores.size() < 3) return {};
    auto exponent = ScoreAt<int64_t>(ranking.Scores, GetLeaderboardColumnIndex(columns, COLUMN_NAME_EXPONENT));
    auto mantissa = ScoreAt<int64_t>(ranking.Scores, GetLeaderboardColumnIndex(columns, COLUMN_NAME_MANTISSA));
    auto level = ScoreAt<int>(ranking.Scores, GetLeaderboardColumnIndex(columns, COLUMN_NAME_LEVEL));
    if (!exponent || !mantissa || !level) return {};
    return Scores{*exponent, *mantissa, *level};
}

std::string SimLevel::GetDisplayNameFromSimStatMetadata(std::string_view metadata) {
    return std::string(metadata.substr(0, metadata.find(SEPARATOR)));
}

std::string SimLevel::GetAvatarIconFromSimStatMetadata(std::string_view metadata) {
    size_t separator = metadata.find(SEPARATOR);
    if (separator == metadata.npos) return "";
    std::string_view avatar = metadata.substr(separator + SEPARATOR.size());
    return avatar.find(SEPARATOR) == avatar.npos ? std::string(avatar) : "";
}

}   // namespace game
