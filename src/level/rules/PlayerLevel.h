#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The player's level in the main simulation: the "sim level". All that was ever earned there is experience. With enough
// of it, a level waits for the player to take it.
class PlayerLevel {
public:
    static double currentLevel() { return ItemInfo::GetSimLevel(); }
    static std::string GetCurrentLevelString() { return fmt::to_string(currentLevel()); }

    static BigNumber GetExpTotal();
    static BigNumber GetExpProgress();   // experience beyond what earlier levels took
    static BigNumber GetExpGoal() { return GetExpGoalForLevel("stat_total_player_level"_item->OwnedInt()); }
    static BigNumber GetExpGoalForLevel(int level);   // what it takes to leave this level
    // How near the next level is, from 0 to 1. Experience grows by powers of ten, so the powers are counted.
    static float GetNormalizedProgress();
    static float GetNormalizedProgressForExpValue(BigNumber totalExpValue, int level);

    // Levels begin with the second run.
    static bool playerCanLevelUp();
    // Takes all levels that were earned.
    static void LevelUp();
    inline static engine::Event<> OnLevelUp;

    // --- Looking ahead, at the present income

    static int GetCappedLevelFromXP(BigNumber currentExp);   // the highest level whose goal this experience reaches
    static int CalculateEstimatedLevelIn(double seconds);

    static BigNumber xpGainedPerSec();       // by how much the total experience grows
    static BigNumber SecondsToNextLevel();   // less than 0 once a level waits

    // What this run gains in a second, smoothed over eight. The first call only sets the baseline.
    static BigNumber GetEstimatedEXPGain();
    static void CalculateEstimatedEXPGainPerSec();
    static void ForgetRate();   // to be called when another run begins

    // --- The board of levels

    // Posts nothing while nobody is logged in. `onComplete` is called after a success and after a failure.
    static void SavePlayerLevelToBackend(std::function<void()> onComplete = {});
    static bool LastBackendScoreUpdateIsStale();   // whether the last score was sent more than a minute ago
    static void PostIfDue();                       // posts the score every quarter of an hour

    // --- Called by nobody today

    static std::string GetNormalizedExpText();                      // all experience, and the goal
    static bool ShouldDisplayPlayerLevelAsMax() { return false; }   // there is always a next level
    static bool IsPlayerLevelBlocked() { return false; }
};

}   // namespace game
