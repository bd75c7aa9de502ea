#pragma once

#include "research/rules/PredictionMatrixResearchDefinitions.h"

namespace game {

// The state of one unit.
struct PredictionMatrixTrackSnapshot {
    static PredictionMatrixTrackSnapshot Capture(PredictionMatrixUnitType unit);

    int Level = 0, Promotion = 0;
    bool Unlocked = false, PromotionReady = false, PermanentlyMaxed = false;
    std::optional<engine::Duration> RemainingTime{};   // the time until its next level

    double LifetimeCompletedLevels() const { return 5.0 * Promotion * (Promotion + 1) + std::max(Level, 0); }
    bool IsOpen() const { return Unlocked && !PermanentlyMaxed; }
    bool operator==(const PredictionMatrixTrackSnapshot&) const = default;
};

// All that the planner knows of the game.
struct PredictionMatrixRecommendationSnapshot {
    static constexpr int IDEA_CHAMBERS = 6;   // chambers for ideas, which grow with time

    void Capture();   // stays unready between two worlds, and until research is ready

    bool IsReady = false;
    int64_t SaveIdentity = 0;
    double PredictionSpeed = 1, ResearchSpeedMultiplier = 1, TotalEffectsMultiplier = 1;
    std::optional<PredictionMatrixUnitType> ActiveResearch;
    int VisibleMetabitUpgrades = 0, VisibleKnowledgeUpgrades = 0;   // rows in the engine's two stores
    uint32_t OwnedIdeaChambers = 0;                                 // a bit for each
    double IdeaChamberPowerWithoutMatrix = 1;
    double ChamberElapsedSeconds = 0, ChamberIntervalSeconds = 10, ChamberPreloadSeconds = 0;
    std::vector<int> ClaimableHolders;

    // By the number of the unit; one that isn't there reads as locked.
    std::array<PredictionMatrixTrackSnapshot, 18> Tracks;
    PredictionMatrixTrackSnapshot& Track(PredictionMatrixUnitType unit) { return Tracks.at(size_t(unit)); }
    const PredictionMatrixTrackSnapshot& Track(PredictionMatrixUnitType unit) const { return Tracks.at(size_t(unit)); }
};

// What an automated player has seen of the running research when it looked last.
struct PredictionMatrixSchedulingContext {
    std::optional<PredictionMatrixUnitType> ObservedResearch;
    double ObservedCompletedLevels = 0;

    void Observe(PredictionMatrixUnitType unit, double completedLevels) { *this = {unit, completedLevels}; }
    void ClearObservation() { *this = {}; }
};

enum class PredictionMatrixRecommendationAction : int { None, ClaimHolders, ContinueResearch, StartResearch, Refine };

// What to do next in the matrix.
struct PredictionMatrixRecommendation {
    using Snapshot = PredictionMatrixRecommendationSnapshot;

    // All who ask share one planner, so that they name the same goal.
    static PredictionMatrixRecommendation EvaluateSuggestion(const Snapshot& state);
    static void ResetSession();
    // For automated play, which leaves a running research alone until that has gained a level since the last look.
    static PredictionMatrixRecommendation Evaluate(const Snapshot& state, PredictionMatrixSchedulingContext context,
                                                   bool takeControl);
    static PredictionMatrixRecommendation ForAutomation(const Snapshot& state,
                                                        PredictionMatrixRecommendation suggestion,
                                                        PredictionMatrixSchedulingContext context, bool takeControl);
    bool Follow() const;   // does what is recommended; true if that has refined a unit or started its research

    PredictionMatrixRecommendationAction Action = PredictionMatrixRecommendationAction::None;
    PredictionMatrixUnitType Unit{};
    int HolderIndex = -1;   // the holder to claim
    int Promotion = 0, TargetLevel = 0;
    engine::Duration RemainingTime{};   // until the recommended level
    double CurrentMultiplier = 1, TargetMultiplier = 1;
    // For a refinement: the unit's next ceiling, and the level and the time at which the unit is as strong again as
    // before.
    double NextMaximumMultiplier = 1;
    int RecoveryLevel = 0;
    engine::Duration RecoveryTime{};
    PredictionMatrixSchedulingContext Context{};
    bool CanInterruptActiveResearch = false;
};

}   // namespace game
