/*
 * Turns the state of the game into the next step for the matrix and can carry that step out.
 * Capture copies what matters into a snapshot, the shared planner makes a suggestion from it, and
 * ForAutomation holds that suggestion back while a running research should be left alone. Follow
 * then performs the result. An automated caller has to pass the Context of one result into its
 * next call, or gained levels go unnoticed.
 */
#include "research/rules/PredictionMatrixRecommendation.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/TimeChambers.h"
#include "economy/TimeTokens.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"
#include "prestige/rules/BitList.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixGoalPlanner.h"
#include "research/rules/PredictionMatrixResearchManager.h"

namespace game {

using enum PredictionMatrixRecommendationAction;
using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;
using Recommendation = PredictionMatrixRecommendation;

namespace {

engine::Lasting<PredictionMatrixGoalPlanner> sharedPlanner;

// Counts the upgrades that the store would show and that wait for no mission; each adds one as a
// bool. The matcher is static, so it is built only on the first call.
int RowsOf(const BitList& store) {
    static const ItemInfoMatcher upgrades(ItemInfoMatcher::MatchCategory(CategoryType::ASCENSION));
    int rows = 0;
    for (const ItemInfo* item : upgrades) rows += store.ShouldMaterialize(*item) && !NeedsMissionUnlock(*item);
    return rows;
}

}   // namespace

PredictionMatrixTrackSnapshot PredictionMatrixTrackSnapshot::Capture(PredictionMatrixUnitType unit) {
    // The values are matched to the fields by position. Swapping the two ints or two of the bools
    // would still compile.
    return {Manager::GetLevel(unit),         Manager::GetPromotionCount(unit),  PredictionMatrix::IsUnitUnlocked(unit),
            Manager::IsPromotionReady(unit), Manager::IsPermanentlyMaxed(unit), research().GetRemainingTime(unit)};
}

void PredictionMatrixRecommendationSnapshot::Capture() {
    using enum PredictionMatrixUnitType;
    *this = {};
    // The reset above comes first, so an unready snapshot holds only defaults and nothing from an
    // earlier capture.
    IsReady = !Calculator::isAscending && research().IsReady();
    if (!IsReady) return;
    SaveIdentity = GameScene::StartCount();
    PredictionSpeed = research().PredictionSpeed();
    ResearchSpeedMultiplier = Definitions::GetCurrentResearchSpeedMultiplier();
    TotalEffectsMultiplier = Definitions::GetCurrentBaseMultiplier(TotalEffects);
    ActiveResearch = research().ActiveResearch();
    VisibleMetabitUpgrades = RowsOf(BitList::Entrobits());
    VisibleKnowledgeUpgrades = RowsOf(BitList::Ideabits());

    for (int chamber = 0; chamber < IDEA_CHAMBERS; ++chamber) {
        const ItemInfo* item =
            ItemInfo::FindItemOrNull(PredictionMatrixGoalPlanner::GetTimeChamberParameters(chamber).id);
        // Owning chambers 0 and 2 sets bits 0 and 2, which gives 5.
        if (item && item->OwnsAnyAmountOf()) OwnedIdeaChambers |= 1u << chamber;
    }
    // Divides the matrix's present share out of the boost: a boost of 6 with a multiplier of 1.5
    // leaves 4. The divisor is never below 1, because effective multipliers are normalized.
    IdeaChamberPowerWithoutMatrix = TimeChamber::GetTimeChamberBoost(TimeChamber::Kind::Idea) /
                                    Definitions::GetCurrentEffectiveMultiplier(IdeaKnowledgeChambers);
    ChamberElapsedSeconds = TimeChamberClock::ElapsedSeconds();
    ChamberIntervalSeconds = TimeChamberClock::IntervalSeconds();
    ChamberPreloadSeconds = ChronosUpgradeSystem::PreloadSeconds();

    for (int holder = 0; holder < PredictionMatrix::HolderCount; ++holder) {
        if (PredictionMatrix::GetHolderAvailability(holder) == PredictionMatrixHolderAvailability::ReadyToUnlock)
            ClaimableHolders.push_back(holder);
    }
    // Track indexes by the unit's number with at(), so a unit numbered 18 or higher would throw
    // until Tracks is made larger.
    for (const auto& unit : Definitions::All())
        Track(unit.UnitType) = PredictionMatrixTrackSnapshot::Capture(unit.UnitType);
}

Recommendation Recommendation::EvaluateSuggestion(const Snapshot& state) { return sharedPlanner->Evaluate(state); }

void Recommendation::ResetSession() { sharedPlanner = PredictionMatrixGoalPlanner(); }

Recommendation Recommendation::Evaluate(const Snapshot& state, PredictionMatrixSchedulingContext context,
                                        bool takeControl) {
    return ForAutomation(state, EvaluateSuggestion(state), context, takeControl);
}

Recommendation Recommendation::ForAutomation(const Snapshot& state, Recommendation suggestion,
                                             PredictionMatrixSchedulingContext context, bool takeControl) {
    // The context goes back unchanged here and in the next case, so the last observation survives
    // a pause or a claim.
    if (!state.IsReady) return {.Context = context};
    if (suggestion.Action == None || suggestion.Action == ClaimHolders)
        return {.Action = suggestion.Action, .HolderIndex = suggestion.HolderIndex, .Context = context};
    suggestion.Context.ClearObservation();
    if (!state.ActiveResearch) return suggestion;

    PredictionMatrixUnitType active = *state.ActiveResearch;
    // Earlier tiers count as 10, 20, 30 and so on. Promotion 2 at level 7 gives 30 + 7 = 37, so
    // the total keeps growing across promotions although the level starts again.
    double levels = state.Track(active).LifetimeCompletedLevels();
    // Compares with the caller's observation, not with the new one made below. If 37 was seen last
    // and it is 38 now, a change is allowed; the next look compares with 38 and waits again. A
    // research not seen before never counts as progress.
    bool hasProgressed = context.ObservedResearch == active && levels > context.ObservedCompletedLevels + 0.0001;
    suggestion.Context.Observe(active, levels);
    bool mayChange = active == suggestion.Unit || state.Track(active).PromotionReady || hasProgressed ||
                     suggestion.CanInterruptActiveResearch || takeControl;
    return mayChange ? suggestion
                     : Recommendation{.Action = ContinueResearch, .Unit = active, .Context = suggestion.Context};
}

bool Recommendation::Follow() const {
    // Claims whatever is eligible, without using HolderIndex, and then falls through to return
    // false.
    if (Action == ClaimHolders) PredictionMatrix::UnlockEligibleHolders();
    if (Action == Refine) return research().TryPromote(Unit);
    return Action == StartResearch && research().TryStartResearch(Unit);
}

}   // namespace game
