#pragma once

namespace game {

// The figures of an event's board.
namespace SegLeaderboardValues {

constexpr double secondsBetweenScoreSendCheck = 30;
constexpr double secondsBetweenFullRefresh = 300, secondsBetweenLocalRefresh = 150;
constexpr double hoursOfRankGraceWindow = 1;

constexpr int upgradeNodeCurrencyReward = 1, researchNodeCurrencyReward = 5;
constexpr int freeGoldBoostReward = 1, paidGoldBoostMinReward = 1, paidGoldBoostMaxReward = 3;
// The player joins a board from leastScore on; no score on it is above mostScore.
constexpr int leastScore = 2, mostScore = 99'999;

constexpr int pagination_size = 100, maxNumCallsPerLeaderboardRefresh = 12;
constexpr float cohortSearchPaddingPerCohortDistance = 0.014f;
constexpr int humansPerGroup = 500;
// The first players of a board are spread over openingRushGroups groups.
constexpr int openingRushGroups = 10, normalGroupStartID = 11;

constexpr int max_group_size = 1000, interpolatedScoresStartRank = 26;
constexpr int numDummyPlayers = 500, dummyPlayerStartScore = 10;

}   // namespace SegLeaderboardValues

// One place in the player's group.
struct SegLeaderboardPlayerInfo {
    std::string id = {};   // "" for a computed rival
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
