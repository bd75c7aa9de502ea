/*
 * Decides which reminder about the matrix is due and remembers what the player has dismissed.
 * GetReminderReason has to be called repeatedly, because the idle time runs from the first call
 * that finds research possible but not running. That clock belongs to each reminder object, while
 * the dismissals are shared by all of them.
 */
#include "research/rules/PredictionMatrixReminder.h"

#include "core/GameScene.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixResearchManager.h"

namespace game {

using Manager = PredictionMatrixResearchManager;
using Unit = PredictionMatrixUnitType;

namespace {

engine::Lasting<bool> hasDismissedReminder = false;
engine::Lasting<std::map<Unit, int>> dismissedRefinements;   // with the promotion count that each had then

// A unit dismissed at promotion 1 is news again once it is at its maximum with promotion 2, as the
// stored count no longer matches.
bool IsRefinementNews(Unit unit) {
    auto dismissed = dismissedRefinements->find(unit);
    return PredictionMatrix::IsUnitUnlocked(unit) && Manager::IsAtMaximumLevel(unit) &&
           (dismissed == dismissedRefinements->end() || dismissed->second != Manager::GetPromotionCount(unit));
}

}   // namespace

auto PredictionMatrixReminder::GetReminderReason(double currentTime) -> ReminderReason {
    using enum ReminderReason;
    // The exchange stores the new count while returning the old one, so a changed save is noticed
    // once and restarts the idle clock.
    bool isOtherSave = std::exchange(observedSave, GameScene::StartCount()) != GameScene::StartCount();
    if (isOtherSave || !research().IsReady()) idleSince.reset();
    if (!research().IsReady()) return None;

    bool canResearch = false, canClaim = false;
    for (const auto& holder : PredictionMatrix::HolderDefinitions()) {
        if (PredictionMatrix::IsHolderClaimed(holder.Index()))
            canResearch |= !std::ranges::all_of(holder.UnitTypes, Manager::IsAtMaximumLevel);
        else canClaim |= PredictionMatrix::IsHolderEligible(holder.Index());
    }
    bool isRunning = research().ActiveResearch().has_value();
    if (isRunning || !canResearch) idleSince.reset();
    else if (!idleSince) idleSince = currentTime;

    std::optional<Unit> completed = research().CompletedResearch();
    // Stands before the check for dismissal, so a finished unit is still announced after the other
    // reminders are silenced.
    if (!isRunning && completed && IsRefinementNews(*completed)) return PredictionReady;
    if (hasDismissedReminder) return None;
    if (canClaim) return ClaimMatrix;
    return idleSince && currentTime - *idleSince >= IdleReminderDelaySeconds ? StartPrediction : None;
}

void PredictionMatrixReminder::AcknowledgeCurrentReminders() {
    hasDismissedReminder = true;
    for (const auto& definition : PredictionMatrixResearchDefinitions::All()) {
        Unit unit = definition.UnitType;
        // Records every unit that is news now, not just the one last reported.
        if (IsRefinementNews(unit)) (*dismissedRefinements)[unit] = Manager::GetPromotionCount(unit);
    }
}

}   // namespace game
