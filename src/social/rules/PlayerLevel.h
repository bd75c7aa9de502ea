#pragma once

#include "items/ItemLiterals.h"

namespace game {

// The player's level in the main simulation: the "sim level". All that was ever earned there is experience. With enough
// of it a level waits, until the player takes it.
class PlayerLevel {
public:
    static double currentLevel() { return "stat_total_player_level"_item->owned(); }
    static std::string GetCurrentLevelString() { return fmt::to_string(currentLevel()); }
    // What needs such a level stays hidden for now.
    static bool IsFarAhead(double level) { return currentLevel() + 4 < level; }

    static BigNumber GetExpTotal();
    static BigNumber GetExpProgress();   // without what earlier levels took
    static BigNumber GetExpGoal() { return GetExpGoalForLevel("stat_total_player_level"_item->OwnedInt()); }
    static BigNumber GetExpGoalForLevel(int level);   // what it takes to leave this level
    // How near the next level is, from 0 to 1. Experience grows by powers of ten, so these are counted.
    static float GetNormalizedProgress();
    static float GetNormalizedProgressForExpValue(BigNumber totalExpValue, int level);

    // Levels begin with the second run.
    static bool playerCanLevelUp();
    // Takes all levels that were earned.
    static void LevelUp();
    inline static engine::Event<> OnLevelUp;

    // --- Looking ahead

    static int GetCappedLevelFromXP(BigNumber currentExp);   // the highest level whose goal it reaches
    static int CalculateEstimatedLevelIn(double seconds);    // at the present income

    // What this run has gained in a second, between the last two looks at it. The first look only sets the baseline.
    static BigNumber xpGainedPerSec();
    static BigNumber GetEstimatedEXPGain();   // the same, smoothed over eight seconds
    static void CalculateEstimatedEXPGainPerSec();
    static BigNumber SecondsToNextLevel();   // by the total experience; less than 0 once a level waits
    static void ForgetRate();                // another run begins

    // --- The board of levels

    // Posts nothing while nobody is logged in. `onComplete` is called however it has gone.
    static void SavePlayerLevelToBackend(std::function<void()> onComplete = {});
    static bool LastBackendScoreUpdateIsStale();   // older than a minute
    static void PostIfDue();                       // every quarter of an hour
};

}   // namespace game
