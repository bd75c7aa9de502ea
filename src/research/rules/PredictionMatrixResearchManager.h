#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "research/rules/PredictionMatrixResearchDefinitions.h"

namespace game {

// The research of the prediction matrix: one unit at a time, level after level up to the maximum of its tier. There it
// rests until the player promotes it (the texts say "refine"), and begins again from nothing with a higher ceiling.
//
// It runs on the wall clock, so also while the game is closed. All that lasts is in the save: the units' items, and
// states and timers whose names begin with "horizon_".
class PredictionMatrixResearchManager {
public:
    using Unit = PredictionMatrixUnitType;
    using Duration = engine::Duration;

    static constexpr const char* StateKeyPrefix = "horizon_";
    static constexpr const char* ActiveResearchStateKey = "horizon_active_research";   // the unit's number plus one
    static constexpr const char* ResearchTimerKey = "horizon_research_timer";          // of the level under way
    static constexpr const char* CompletionTimerKey = "horizon_research_completion_timer";   // of the whole tier
    static constexpr int InitialMaximumLevel = 10, LevelsAddedPerPromotion = 10, MaximumRank = 10;

    static PredictionMatrixResearchManager& Instance();

    inline static engine::Event<> ResearchStateChanged;
    inline static engine::Event<> ActiveResearchLeveledUp;   // raised once, however many levels were completed together

    // --- Tiers and levels, as the save has them (ResearchLevels.cpp)
    static int GetMaximumPromotionCountForUnit(Unit) { return MaximumRank - 1; }   // all units have as many tiers
    static int GetEffectivePromotionCount(int promotionCount) { return std::clamp(promotionCount, 0, MaximumRank - 1); }
    static int GetMaximumLevelForPromotion(int promotionCount);
    static int GetMaximumLevelForUnit(int promotionCount);   // the highest level within the tiers that there are
    static std::string GetPromotionStateKey(Unit unit);
    static int GetPromotionCount(Unit unit);
    static bool CanPromote(Unit unit, int promotionCount) {
        return promotionCount < GetMaximumPromotionCountForUnit(unit);
    }
    static bool CanPromote(Unit unit) { return CanPromote(unit, GetPromotionCount(unit)); }

    static ItemInfo* GetItemInfo(Unit unit);   // null if there is none
    static int GetCompletedResearchCount(Unit unit);
    static int GetLevel(Unit unit);
    static int GetMaximumLevel(Unit unit) { return GetMaximumLevelForPromotion(GetPromotionCount(unit)); }
    static bool IsAtMaximumLevel(Unit unit) { return GetCompletedResearchCount(unit) >= GetMaximumLevel(unit); }
    static bool IsPromotionReady(Unit unit) { return IsAtMaximumLevel(unit) && CanPromote(unit); }
    static bool IsPermanentlyMaxed(Unit unit) { return IsAtMaximumLevel(unit) && !CanPromote(unit); }
    static double GetCurrentMultiplier(Unit unit);

    // --- How long work takes (ResearchLevels.cpp). Each promotion halves it.
    static double GetPromotionResearchSpeedMultiplier(int promotionCount);
    static double CombineResearchSpeedMultipliers(double speed, int promotionCount);
    static Duration GetEffectiveResearchDuration(double work, double speed);
    static Duration GetPromotionAdjustedResearchDuration(double work, double speed, int promotionCount);

    // --- Time
    // True once the main simulation runs and the player's absence has been paid at the old rates. Until then research
    // stands as it was saved, nothing can be started, and questions about the running research answer none.
    bool IsReady();
    // Set by whoever plays without frames: only frames would notice that the absence is paid.
    inline static engine::Lasting<bool> playsWithoutFrames = false;
    // True while the levels that are reported are those of the player's absence.
    bool IsRestoringSave() const { return restoringSave; }
    void Update();                               // once a frame
    void SynchronizeTickResearch();              // completes what is due
    void RefreshPredictionSpeed();               // to be called when an upgrade may have been bought
    void RefreshAfterBetaTimeJump();             // to be called when other code has rewritten the state
    int AdvanceActiveResearch(double seconds);   // answers how many levels that has completed

    // --- What the player does. Each answers whether it was done.
    bool TryStartResearch(Unit unit);   // pauses the one that runs
    bool CancelResearch();              // the work that is done stays
    bool TryPromote(Unit unit);
    bool TryStartNextResearch(Unit currentUnit);
    static constexpr bool CanAutomaticallySwitchResearch = false;

    // --- The state of research
    std::optional<Unit> ActiveResearch();
    std::optional<Unit> CompletedResearch() const { return completedResearch; }   // a unit now at its maximum
    double PredictionSpeed() const { return predictionSpeed; }                    // the speed that upgrades give
    double SpeedOf(Unit unit) const;   // PredictionSpeed, with what research adds for the unit

    Duration GetCurrentEffectiveResearchDuration(Unit unit, double work) const;
    Duration GetCurrentResearchDuration(Unit unit) const;   // the time for the whole next level
    double GetCurrentResearchWorkTarget(Unit unit);
    float GetProgress(Unit unit);            // of its next level, from 0 to 1
    float GetProgressToMaximum(Unit unit);   // of its tier
    Duration GetRemainingTime(Unit unit);    // of its next level, if it runs from now on
    Duration GetEstimatedTimeToMaximum(Unit unit, Duration remainingTime);
    Duration GetEstimatedTimeToMaximum(Unit unit) { return GetEstimatedTimeToMaximum(unit, GetRemainingTime(unit)); }
    Duration GetActiveResearchTimeToMaximum();

    // --- For tests and tools

    static void SetLevel(Unit unit, int level, int refinements);   // with the unit's holder claimed
    static int TotalCompletedUpgrades();
    double GetCurrentCompletedResearchWork(Unit unit);

private:
    void Bind();
    int ReconcileResearchState();
    int CompleteResearch(Unit unit);
    void Run(Unit unit);
    engine::Duration GetDurationOfRun(Unit unit) const;
    void Pause(Unit unit);
    void ChangeSpeed(const std::function<void()>& change);
    void RefreshCompletionTimer();
    void AdvanceActiveResearchForDebugSpeed();

    int64_t boundStart = -1;   // the start of the simulation whose save was seen last
    bool saveIsBound = false, restoringSave = false;
    double predictionSpeed = 1;
    double nextCompletionPoll = 0;
    std::optional<Unit> completedResearch;
};

inline PredictionMatrixResearchManager& research() { return PredictionMatrixResearchManager::Instance(); }

}   // namespace game
