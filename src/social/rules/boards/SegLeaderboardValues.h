#pragma once

// The figures of an event's board.
namespace game::SegLeaderboardValues {

constexpr double secondsBetweenScoreSendCheck = 30;
constexpr double minutesBetweenFullLeaderboardRefresh = 5, minutesBetweenLocalLeaderboardRefresh = 2.5;
constexpr double hoursOfRankGraceWindow = 1;

constexpr int upgradeNodeCurrencyReward = 1, researchNodeCurrencyReward = 5;
constexpr double freeGoldBoostRewardChance = 1;
constexpr int freeGoldBoostMinReward = 1, freeGoldBoostMaxReward = 1;
constexpr int paidGoldBoostMinReward = 1, paidGoldBoostMaxReward = 3;
constexpr int leastScore = 2;   // from here on the player joins a board

constexpr int pagination_size = 100, maxNumCallsPerLeaderboardRefresh = 12;
constexpr float cohortSearchPaddingPerCohortDistance = 0.014f;
constexpr int humansPerGroup = 500;
// The first players of a board are spread over openingRushGroups groups.
constexpr int openingRushGroups = 10, normalGroupStartID = 11;

constexpr int max_group_size = 1000, interpolatedScoresStartRank = 26;
constexpr int numDummyPlayers = 500, dummyPlayerStartScore = 10;

}   // namespace game::SegLeaderboardValues
