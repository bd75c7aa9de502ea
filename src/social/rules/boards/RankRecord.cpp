#include "social/rules/boards/RankRecord.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/base/Digits.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "events/rules/EventSchedule.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"
#include "social/rules/boards/SegLeaderboardValues.h"

namespace game::RankRecord {

using namespace engine;

namespace {

SavedValue<std::string> snapshotInSave(KEY_PP_PRIZE_RANK_SNAPSHOT), bestRankInSave(KEY_PP_PRIZE_BEST_RANK_SEEN);

// The numbers of "board|7|1200"; none unless there are `count`.
std::vector<int> Read(const std::string& record, std::string_view board, size_t count) {
    std::vector<std::string> parts = Split(record, '|');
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

void TakeFromPreferences() {
    for (SavedValue<std::string>* record : {&snapshotInSave, &bestRankInSave}) {
        if (!PlayerPrefsUtil::HasKey(record->Key())) continue;
        *record = PlayerPrefsUtil::GetString(record->Key());
        PlayerPrefsUtil::DeleteKey(record->Key());
    }
}

void RecordInEventRank(const std::string& board, int rank) {
    if (board.empty() || rank < 1 || !LteServer::ServerConnectedAndHasTime() || !LteServer::lte()) return;
    double hoursLeft = (LteServer::lte()->endDateTime - LteServer::nowDateTime()).Seconds() / 3600;
    if (hoursLeft < 0 || hoursLeft > SegLeaderboardValues::hoursOfRankGraceWindow) return;
    if (std::optional<int> best = TryReadBestRankSeen(board); best && *best <= rank) return;
    bestRankInSave = fmt::format("{}|{}", board, rank);
    LogInfo("[prize check] best rank seen in grace window: {}", rank);
}

std::optional<int> TryReadBestRankSeen(std::string_view board) {
    std::vector<int> numbers = Read(bestRankInSave, board, 1);
    return numbers.empty() ? std::nullopt : std::optional(numbers[0]);
}

std::optional<Snapshot> TryReadSnapshot(std::string_view board) {
    std::vector<int> numbers = Read(snapshotInSave, board, 3);
    return numbers.empty() ? std::nullopt : std::optional(Snapshot{numbers[0], numbers[1], numbers[2]});
}

void WriteSnapshot(std::string_view board, const Snapshot& snapshot) {
    snapshotInSave = fmt::format("{}|{}|{}|{}", board, snapshot.rank, snapshot.score, snapshot.groupId);
    SaveSystem::SaveGame();
    LogInfo("[prize check] locked prize rank {} for {}", snapshot.rank, board);
}

void DropSnapshot() {
    snapshotInSave = "";
    SaveSystem::QueueSave();
}

void ClearPrizeSnapshot() {
    bestRankInSave = "";
    DropSnapshot();
}

}   // namespace game::RankRecord
