#pragma once

namespace game {

// One place in the player's group.
struct SegLeaderboardPlayerInfo {
    std::string id = {};   // "dummy" or "interpolated" for a computed rival
    int raw_rank = 0;      // on the whole board, from 0
    int sorted_rank = 0;   // in the field, from 1
    int group_id = 0, score = 0;
    bool is_me = false, is_interpolated = false, is_dummy = false;
};

// Fills a group up to a thousand places and ranks them, the best first. Dummies rise evenly up to the benchmark;
// in-betweens share the gaps below the first places. Of equal scores, that of a real player comes first.
std::vector<SegLeaderboardPlayerInfo> MakeField(std::span<const SegLeaderboardPlayerInfo> entries,
                                                int maxBenchmarkScore);

}   // namespace game
