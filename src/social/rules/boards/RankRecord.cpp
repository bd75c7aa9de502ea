#include "social/rules/boards/RankRecord.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/base/Digits.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "events/rules/EventSchedule.h"
#include "social/rules/boards/SegLeaderboardValues.h"

namespace game::RankRecord {

using namespace engine;

namespace {

// The numbers of "board|7|1200"; none unless there are `count`.
std::vector<int> Read(const char* key, std::string_view board, size_t count) {
    std::vector<std::string> parts = Split(PlayerPrefsUtil::GetString(key), '|');
    if (parts.size() != count + 1 || parts[0] != board) return {};
    std::vector<int> numbers;
    for (const std::string& part : std::span(parts).subspan(1)) {
        std::optional<int> number = ReadInteger<int>(part);
        if (!number) return {};
        numbers.push_back(*number);
    }
    return numbers;
}

}   // namespace

void RecordInEventRank(const std::string& board, int rank) {
    if (board.empty() || rank < 1 || !LteServer::ServerConnectedAndHasTime() || !LteServer::lte()) return;
    double hoursLeft = (LteServer::lte()->endDateTime - LteServer::nowDateTime()).Seconds() / 3600;
    if (hoursLeft < 0 || hoursLeft > SegLeaderboardValues::hoursOfRankGraceWindow) return;
    if (std::optional<int> best = TryReadBestRankSeen(board); best && *best <= rank) return;
    PlayerPrefsUtil::SetString(KEY_PP_PRIZE_BEST_RANK_SEEN, fmt::format("{}|{}", board, rank));
    LogInfo("[prize check] best rank seen in grace window: {}", rank);
}

std::optional<int> TryReadBestRankSeen(std::string_view board) {
    std::vector<int> numbers = Read(KEY_PP_PRIZE_BEST_RANK_SEEN, board, 1);
    return numbers.empty() ? std::nullopt : std::optional(numbers[0]);
}

std::optional<Snapshot> TryReadSnapshot(std::string_view board) {
    std::vector<int> numbers = Read(KEY_PP_PRIZE_RANK_SNAPSHOT, board, 3);
    return numbers.empty() ? std::nullopt : std::optional(Snapshot{numbers[0], numbers[1], numbers[2]});
}

void WriteSnapshot(std::string_view board, const Snapshot& snapshot) {
    PlayerPrefsUtil::SetString(KEY_PP_PRIZE_RANK_SNAPSHOT,
                               fmt::format("{}|{}|{}|{}", board, snapshot.rank, snapshot.score, snapshot.groupId));
    PlayerPrefsUtil::Save();
    LogInfo("[prize check] locked prize rank {} for {}", snapshot.rank, board);
}

void DropSnapshot() {
    PlayerPrefsUtil::DeleteKey(KEY_PP_PRIZE_RANK_SNAPSHOT);
    PlayerPrefsUtil::Save();
}

void ClearPrizeSnapshot() {
    PlayerPrefsUtil::DeleteKey(KEY_PP_PRIZE_BEST_RANK_SEEN);
    DropSnapshot();
}

}   // namespace game::RankRecord
