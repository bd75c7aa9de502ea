/*
 * Carries out chores for automated play: missions, cheap generators for them, the prediction
 * matrix and time-token upgrades. The chores share one gate, HasWorld, and return early when it or
 * what they need is missing. The Step methods are meant for repeated calls and hold costly work
 * back with a FourTimesASecond; the Pass methods act at once. Missions are completed by writing to
 * their objectives, whereas the other chores go through the game's own purchase and research
 * calls.
 */
#include "tuning/rules/TuningModules.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "research/rules/PredictionMatrix.h"

namespace game {

namespace {

// While an ascension is under way the main simulation still counts as current, so the second test
// is what keeps the chores away from it.
bool HasWorld() { return GameScene::IsMainSim() && !Calculator::isAscending; }

// Photo objectives match whatever they name. For the other ids the objective must also be of type
// Collect, so another type that names the same item is left to be met in play.
bool IsOutOfReach(const MissionsV2::Objective& objective) {
    constexpr std::string_view BY_HAND[] = {"stat_quantum_charge"_id,
                                            "stat_shooting_star_tapped"_id,
                                            "stat_nanobots_triggered"_id,
                                            "stat_ascend"_id,
                                            "stat_entropy_tap"_id,
                                            "stat_idea_tap"_id,
                                            "stat_total_idea_bits_on_reboot"_id,
                                            "stat_total_entropy_bits_on_reboot"_id,
                                            "stat_tap_count"_id,
                                            "stat_time_flux_used"_id,
                                            "stat_logits_spent"_id,
                                            "item_the_rock"_id,
                                            "item_the_blackhole"_id,
                                            "item_exploration_hub"_id};
    if (objective.type == MissionsV2::ObjectiveType::Photo) return true;
    return objective.type == MissionsV2::ObjectiveType::Collect &&
           std::ranges::count(BY_HAND, objective.reqItemId.Id()) > 0;
}

void CompleteCurrentMissions(PrimaryMissionController& missions) {
    bool hasCompleted = false;
    for (MissionsV2::TreeType track : MissionsV2::TRACKS)
        hasCompleted |= TuningAutomation_Missions::CompleteSpecialObjectives(missions.CurrentMission(track));
    // Raised once after the loop over the tracks, so listeners hear of one change even if several
    // objectives were completed.
    if (hasCompleted) PrimaryMissionController::OnChanged.Raise();
}

void EndChapters(PrimaryMissionController& missions) {
    for (MissionsV2::TreeType track : MissionsV2::TRACKS) missions.EndChapter(track);
}

}   // namespace

bool FourTimesASecond::IsDue() {
    double now = engine::clocks().RealTime();
    if (now < next) return false;
    // Counts from the present time and not from the old due time. After a pause of ten seconds one
    // call is due, not forty. A call at 8.1 sets the next to 8.35.
    next = now + 0.25;
    return true;
}

// --- Missions

void TuningAutomation_Missions::Step() {
    if (!Constants::AutoClaimMissions || !HasWorld() || !primaryMissions()) return;
    // Ending chapters is held to the slower beat, while the objectives are looked at in each call.
    if (chapters.IsDue()) EndChapters(*primaryMissions());
    CompleteCurrentMissions(*primaryMissions());
}

void TuningAutomation_Missions::Pass() {
    if (!HasWorld() || !primaryMissions()) return;
    PrimaryMissionController& missions = *primaryMissions();
    missions.CheckMissionProgress();
    CompleteCurrentMissions(missions);
    // The order matters: what the line above has just completed can be claimed in this same pass,
    // and the chapters are ended after the claims.
    missions.ClaimAll();
    EndChapters(missions);
}

// Accepts null, and leaves a mission that has been collected alone. Objectives that are already
// complete don't count as a change, so a second call returns false and raises no event.
bool TuningAutomation_Missions::CompleteSpecialObjectives(MissionsV2::Mission* mission) {
    if (!mission || mission->collected) return false;
    bool hasCompleted = false;
    for (MissionsV2::Objective& objective : mission->objectives) {
        if (objective.complete || !IsOutOfReach(objective)) continue;
        objective.complete = hasCompleted = true;
        objective.currentValue = objective.reqAmount;
    }
    return hasCompleted;
}

// The generator that an objective names, or the first that counts for it. Null if none costs next to nothing.
static ItemInfo* GeneratorFor(const MissionsV2::Objective& objective) {
    constexpr double TRIFLE = 0.02;
    auto canBeHad = [](const ItemInfo* item) {
        // The price limit moves with the bank: with 1000 in it, a generator may cost up to 20. It
        // must also be owned already, so this chore brings in no new kinds.
        return item->IsGenerator() && item->OwnsAnyAmountOf() && item->cost() <= Calculator::bank() * TRIFLE;
    };
    if (canBeHad(&objective.GetReqItem())) return &objective.GetReqItem();
    std::span<ItemInfo* const> counted = PrimaryMissionGeneratorCounter::Matches(objective.reqItemId.Id());
    auto found = std::ranges::find_if(counted, canBeHad);
    return found == counted.end() ? nullptr : *found;
}

void BuyGeneratorsForMissions() {
    if (!HasWorld() || !primaryMissions()) return;
    for (MissionsV2::TreeType track : MissionsV2::TRACKS) {
        const MissionsV2::Mission* mission = primaryMissions()->CurrentMission(track);
        if (!mission || !mission->active) continue;
        for (const MissionsV2::Objective& objective : mission->objectives) {
            // Looks for the generator anew after each purchase, since the purchase changes the
            // bank and so the limit. The loop ends when the objective is complete, nothing is
            // cheap enough, or a purchase fails.
            while (ItemInfo* wanted = objective.complete ? nullptr : GeneratorFor(objective))
                if (!Calculator::BuyItem({.item = wanted, .sound = false, .inBackground = true})) break;
        }
    }
}

// --- The prediction matrix

bool TuningAutomation_PredictionMatrix::IsAutoPredictionMatrixEnabled() { return PredictionMatrix::isAutomated; }
void TuningAutomation_PredictionMatrix::SetAutoPredictionMatrix(bool value) { PredictionMatrix::isAutomated = value; }

void TuningAutomation_PredictionMatrix::Step() {
    // Forgets the observation while switched off, so that a later start doesn't judge by research
    // from before the pause.
    if (!IsAutoPredictionMatrixEnabled()) schedulingContext.ClearObservation();
    else if (HasWorld() && cadence.IsDue()) Pass();
}

void TuningAutomation_PredictionMatrix::Pass() {
    using enum PredictionMatrixRecommendationAction;
    PredictionMatrixRecommendationSnapshot snapshot;
    snapshot.Capture();
    auto next = PredictionMatrixRecommendation::Evaluate(snapshot, schedulingContext, false);
    // The context is kept even if the recommendation can't be followed, because the next
    // evaluation builds on it.
    schedulingContext = next.Context;
    if (!next.Follow()) return;
    if (next.Action == Refine) schedulingContext.ClearObservation();
    // The level comes from the snapshot, so it is the one from before the research was started.
    if (next.Action == StartResearch)
        schedulingContext.Observe(next.Unit, snapshot.Track(next.Unit).LifetimeCompletedLevels());
}

// --- Time tokens

void TuningAutomation_TickUpgrades::Step() {
    if (!AutoTickUpgrades || !HasWorld() || !cadence.IsDue()) return;
    if (!TickController::IsClockReady() || !ChronosUpgradeSystem::IsUnlocked()) return;
    TickController::Synchronize();
    auto costOf = [](ChronosUpgradeType type) {
        return ChronosUpgradeSystem::GetCost(type, ChronosUpgradeSystem::GetLevel(type));
    };
    ChronosUpgradeType next = SelectNextUpgrade(costOf, SecondaryUpgradeCostRatio);
    // If the balance is too small, nothing is bought and the tokens add up. It doesn't fall back
    // on a cheaper upgrade.
    if (TickController::Balance() >= costOf(next)) ChronosUpgradeSystem::Purchase(next);
}

ChronosUpgradeType TuningAutomation_TickUpgrades::SelectNextUpgrade(
    const std::function<BigNumber(ChronosUpgradeType)>& costOf, double secondaryUpgradeCostRatio) {
    using enum ChronosUpgradeType;
    constexpr std::array SECONDARY = {Preload, EntropyChamberPower, MetabitChamberPower, IdeaChamberPower,
                                      KnowledgeChamberPower};
    ChronosUpgradeType cheapest = *std::ranges::min_element(SECONDARY, std::less(), costOf);
    // With a ratio of 0.2 and a yield that costs 100, another upgrade is chosen at a price of 20
    // but not at 21. Among equal prices the first in the list wins.
    return costOf(cheapest) <= costOf(CrystalYield) * secondaryUpgradeCostRatio ? cheapest : CrystalYield;
}

}   // namespace game
