#pragma once

#include "missions/rules/MissionData.h"
#include "research/rules/PredictionMatrixResearchManager.h"

namespace game {

// A tool for testers. The main simulation's content came in lock levels; this takes a player back to where the last
// one began, with about the strength that one had there. What was bought with Varadodiz or in a store stays.
class PrimarySimulationLockManager {
public:
    enum class ResetTarget : int { Amphibians = 1, SciRev2, Molluscs, IndRev2, Crustaceans, AugmentedHumans };

    bool resetFutureCutscenes = true;   // the last level is played again from the future's rock on

    static bool IsOffered();
    static ResetTarget CurrentTarget();
    bool ShouldResetFutureCutscenes(ResetTarget target) const {
        return target == ResetTarget::AugmentedHumans && resetFutureCutscenes;
    }

    // Makes a backup, resets, reboots and saves, in one step; the scene is to be left afterwards. False, with nothing
    // changed, when the backup can't be written.
    bool SetMaxValuesBackToTarget(ResetTarget target) const;
    bool ResetToCurrentLockLevel() const { return SetMaxValuesBackToTarget(CurrentTarget()); }

    // --- The steps of the reset
    static void ResetRealityEngine(int simLevelLock);
    static void ResetMissions(ResetTarget target);
    static void ResetFutureToPreBreach();
    void ResetPredictionMatrix(ResetTarget target) const;
    static void ResetTimeTokens(ResetTarget target);
    static void SetPredictionLevel(PredictionMatrixUnitType unit, int level, int refinements) {
        PredictionMatrixResearchManager::SetLevel(unit, level, refinements);
    }

    static bool IsPremiumPurchase(const ItemInfo& item) { return MissionsV2::IsPremiumPurchase(item); }
};

}   // namespace game
