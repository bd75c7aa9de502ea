#pragma once

// What the save remembers of the player's place on an event's board. Each record names its board, and is absent for any
// other.
namespace game::RankRecord {

constexpr const char* KEY_PP_PRIZE_RANK_SNAPSHOT = "segPrizeRankSnapshot";
constexpr const char* KEY_PP_PRIZE_BEST_RANK_SEEN = "segPrizeBestRankSeen";

// Older games kept both records in the preferences, which all games of a folder share.
void TakeFromPreferences();

// The best place of the event's last hour counts for the prize, whoever overtakes the player afterwards.
void RecordInEventRank(const std::string& board, int rank);
std::optional<int> TryReadBestRankSeen(std::string_view board);

// The final result, from when it is known until its prize is paid.
struct Snapshot {
    int rank = 0, score = 0, groupId = 0;
};
std::optional<Snapshot> TryReadSnapshot(std::string_view board);
void WriteSnapshot(std::string_view board, const Snapshot& snapshot);
void DropSnapshot();

void ClearPrizeSnapshot();   // also forgets the best rank seen

}   // namespace game::RankRecord
