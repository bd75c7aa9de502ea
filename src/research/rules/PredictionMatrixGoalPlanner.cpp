/*
 * Turns a snapshot of the research state into one piece of advice: claim a holder, refine a unit,
 * or start or go on with its research. Evaluate first lets Observe drop a goal that no longer fits
 * the game, then ReviewGoal keeps, extends or ends what is left. If there is no goal after that,
 * ChooseGoal looks for one, by gain a second or by weights, and SetGoal fixes its target level.
 * DescribeGoal puts the goal into figures. The goal, the focus, the unlocked units and the
 * identity of the save last from one call to the next, so the calls have to follow the game in
 * order.
 */
#include "research/rules/PredictionMatrixGoalPlanner.h"

#include "economy/TimeChambers.h"
#include "research/rules/PredictionMatrixResearchManager.h"

using namespace engine;

namespace game {

using enum PredictionMatrixUnitType;
using Definitions = PredictionMatrixResearchDefinitions;
using Manager = PredictionMatrixResearchManager;
using Planner = PredictionMatrixGoalPlanner;

namespace {

using Unit = Planner::Unit;
using Snapshot = Planner::Snapshot;
using Focus = Planner::ResearchFocus;

constexpr Duration ResearchBatch = 180_s;   // levels that fit into this are one goal
constexpr int LowUpgradeCount = 5;

// A unit is due when its level, divided by its weight, is the lowest. The earlier one wins a tie.
struct Weighted {
    Unit unit;
    int weight;
    // A Balanced row is admitted under either focus, the others only under their own.
    Focus side;
};
constexpr Weighted WeightedResearchOrder[] = {
    {Ideas, 1, Focus::IdeaKnowledge},
    {Entropy, 1, Focus::MetabitEntropy},
    {SimSpeed, 3, Focus::Balanced},
    {CompilerOutput, 3, Focus::Balanced},
    {EntropyMetabitChambers, 3, Focus::MetabitEntropy},
    {IdeaKnowledgeChambers, 3, Focus::IdeaKnowledge},
    {Metabit, 3, Focus::MetabitEntropy},
    {Knowledge, 3, Focus::IdeaKnowledge},
    {ResearchSpeed, 4, Focus::Balanced},
    {TotalEffects, 4, Focus::Balanced},
};

// The units that make ideas grow, each with the weight of its gain. The speed of research is judged after them.
constexpr std::pair<Unit, double> ProgressionOrder[] = {
    {Ideas, 1}, {Knowledge, 1}, {IdeaKnowledgeChambers, 1}, {SimSpeed, 1.25}, {CompilerOutput, 1.5}, {TotalEffects, 1}};

uint32_t Bit(Unit unit) { return 1u << int(unit); }
int TopOf(int promotion) { return Manager::GetMaximumLevelForUnit(promotion); }
double Multiplier(Unit unit, int level, int promotion) {
    return Definitions::TryGet(unit)->GetMultiplier(level, promotion);
}
double Present(const Snapshot& state, Unit unit) {
    return Multiplier(unit, state.Track(unit).Level, state.Track(unit).Promotion);
}

// -- Times

Duration LevelDuration(const Snapshot& state, Unit unit, int promotion, int level) {
    const auto& track = state.Track(unit);
    // The remaining time holds just for the level in progress in the present tier. Any other level
    // is worked out in full below.
    if (track.RemainingTime && promotion == track.Promotion && level == track.Level) return *track.RemainingTime;
    double speed =
        state.PredictionSpeed * Definitions::GetApplicableResearchSpeedMultiplier(unit, state.ResearchSpeedMultiplier);
    double work = Definitions::TryGet(unit)->GetResearchWorkSeconds(level, TopOf(promotion));
    return Manager::GetPromotionAdjustedResearchDuration(work, speed, promotion);
}

// Level n stands for the step from n to n + 1, so going from 3 to 5 adds up levels 3 and 4. A
// target at or below the level takes no time.
Duration EstimateTime(const Snapshot& state, Unit unit, int promotion, int level, int target) {
    Duration sum;
    for (; level < target; ++level) sum += LevelDuration(state, unit, promotion, level);
    return sum;
}

// -- The choice by weights

// The level at which the unit has won back what its last refinement took.
int GetRecoveryTargetLevel(const Snapshot& state, Unit unit) {
    // The measure is the top level of the tier before. A unit in its first tier has lost nothing,
    // so its target is 0 and it never counts as recovering.
    int before = state.Track(unit).Promotion - 1;
    return before < 0 ? 0 : Planner::GetRecoveryLevel(*Definitions::TryGet(unit), TopOf(before), before);
}

bool IsRecovering(const Snapshot& state, Unit unit) {
    return state.Track(unit).Level < GetRecoveryTargetLevel(state, unit);
}

std::optional<Unit> SelectWeightedUnit(const Snapshot& state, const auto& counts) {
    std::optional<Unit> best;
    int lowest = std::numeric_limits<int>::max();
    for (const Weighted& row : WeightedResearchOrder) {
        // This is a division of integers: Ideas at level 4 scores 4, and SimSpeed at 14 scores 14
        // / 3 = 4, which is no lower, so Ideas keeps its place. At level 11 SimSpeed scores 3 and
        // wins.
        int score = std::max(state.Track(row.unit).Level, 0) / row.weight;
        if (score >= lowest || !state.Track(row.unit).IsOpen() || !counts(row)) continue;
        lowest = score;
        best = row.unit;
    }
    return best;
}

// -- The choice by what ideas gain

// How the units might stand after some research.
struct Projection {
    std::optional<Unit> changed{};
    int promotion = 0, level = 0;
    uint32_t completed = 0;   // a bit for each unit that is at the top of its tier

    // Growth is a factor on the present multiplier. The changed unit is looked at first, even if
    // its bit is set too, and a unit that is neither changed nor completed gives exactly 1.
    double Growth(const Snapshot& state, Unit unit) const {
        int tier = state.Track(unit).Promotion;
        if (changed == unit) return Multiplier(unit, level, promotion) / Present(state, unit);
        return completed & Bit(unit) ? Multiplier(unit, TopOf(tier), tier) / Present(state, unit) : 1;
    }
};

double GetTimeChamberValue(const TimeChamber& chamber, double seconds, double boost) {
    // The increase is stretched so that the chamber reaches its boosted limit when it would have
    // reached maxBase without a boost. With maxBase 3 and boost 2 the limit is 6, and an increase
    // of 1 gives 1 + 1 * 5 / 2 = 3.5.
    double increase = std::max(chamber.flat * seconds, 0.0) + std::pow(chamber.exp, seconds) - 1;
    double limit = chamber.maxBase * boost;
    return std::round(std::min(1 + increase * (limit - 1) / (chamber.maxBase - 1), limit) * 1000) / 1000;
}

// The logarithm of how much ideas and knowledge have grown by then.
double ProgressionGain(const Snapshot& state, const Projection& after, double seconds) {
    // Logarithms turn the product of all growth factors into a sum. TotalEffects strengthens each
    // of the four units in the loop, so its growth of 1.1 adds log 1.1 four times there, and once
    // more goes into the chambers.
    double effects = after.Growth(state, TotalEffects), gain = 0;
    for (Unit unit : {Ideas, SimSpeed, Knowledge, CompilerOutput})
        gain += std::log(after.Growth(state, unit) * effects);

    double growth = after.Growth(state, IdeaKnowledgeChambers) * effects;
    // With an unchanged boost each quotient below would be 1 and add nothing.
    if (growth == 1) return gain;
    // Chambers advance in whole ticks. With 4 seconds elapsed, 10 to come and an interval of 5,
    // that is floor(14 / 5) = 2 ticks, each worth a base interval however long it really took.
    double ticks = std::floor((state.ChamberElapsedSeconds + seconds) / state.ChamberIntervalSeconds);
    double chamberSeconds = ticks * TimeChamberClock::BaseIntervalSeconds + state.ChamberPreloadSeconds;
    double boost =
        state.IdeaChamberPowerWithoutMatrix * Present(state, IdeaKnowledgeChambers) * Present(state, TotalEffects);
    for (int index = 0; index < Snapshot::IDEA_CHAMBERS; ++index) {
        if (!(state.OwnedIdeaChambers >> index & 1)) continue;
        const TimeChamber& chamber = Planner::GetTimeChamberParameters(index);
        // Both values are taken at the same moment, so what the chamber gains by mere waiting is
        // not credited to the research.
        gain += std::log(GetTimeChamberValue(chamber, chamberSeconds, boost * growth) /
                         GetTimeChamberValue(chamber, chamberSeconds, boost));
    }
    return gain;
}

struct ProgressionGoal {
    std::optional<Unit> unit;
    int targetLevel = 0;
    double score = 0;   // gain a second
};

// Scores each level that the unit could stop at, in its next tier if it waits for its refinement.
void ScorePrefixes(const Snapshot& state, Unit unit, ProgressionGoal& best, const auto& gainOf) {
    const auto& track = state.Track(unit);
    // A waiting refinement counts as done here: the flag adds one to the tier, and the levels are
    // then tried from 1, the first step starting at level 0.
    int promotion = track.Promotion + track.PromotionReady;
    double seconds = 0;
    for (int level = track.PromotionReady ? 1 : track.Level + 1; level <= TopOf(promotion); ++level) {
        seconds += LevelDuration(state, unit, promotion, level - 1).Seconds();
        double score = gainOf(Projection{unit, promotion, level}, seconds) / std::max(seconds, 0.001);
        // The best goal is shared by all units that are scored. It starts at 0, so a gain of
        // nothing never wins, and the small margin keeps rounding noise from replacing an earlier,
        // equally good goal. Infinite and undefined scores are passed over.
        if (std::isfinite(score) && score > best.score * (1 + 1e-10)) best = {unit, level, score};
    }
}

ProgressionGoal SelectProgressionGoal(const Snapshot& state) {
    ProgressionGoal best;
    Projection horizon;   // how the units stand once all worthwhile research is done
    double horizonSeconds = 0;
    for (auto [unit, weight] : ProgressionOrder) {
        const auto& track = state.Track(unit);
        // Stronger chambers are worth nothing to a player who owns none of them.
        if (!track.IsOpen() || (unit == IdeaKnowledgeChambers && !state.OwnedIdeaChambers)) continue;
        int top = TopOf(track.Promotion);
        double toTop = EstimateTime(state, unit, track.Promotion, track.Level, top).Seconds();
        // A unit joins the horizon only if going to the top of its present tier gains something by
        // itself. The times are added up, as one unit is researched after the other.
        if (track.Level < top && ProgressionGain(state, {unit, track.Promotion, top}, toTop) > 0) {
            horizon.completed |= Bit(unit);
            horizonSeconds += toTop;
        }
        ScorePrefixes(state, unit, best, [&state, counts = weight](const Projection& after, double seconds) {
            return counts * ProgressionGain(state, after, seconds);
        });
    }
    if (!state.Track(ResearchSpeed).IsOpen()) return best;

    // Faster research pays if it saves more time on the way to that horizon than it takes.
    double horizonGain = ProgressionGain(state, horizon, horizonSeconds);
    // With a horizon of 1000 seconds, a growth of 1.25 saves 1 - 1 / 1.25 = 0.2 of it, or 200
    // seconds. Research of 150 seconds is then scored with a fifth of the horizon's gain, and
    // research of 250 seconds with 0. An empty horizon leaves nothing to save, so speed is never
    // chosen for it.
    ScorePrefixes(state, ResearchSpeed, best, [&](const Projection& after, double seconds) {
        double saved = 1 - 1 / after.Growth(state, ResearchSpeed);
        return std::max(seconds, 0.001) < saved * horizonSeconds ? saved * horizonGain : 0;
    });
    return best;
}

Focus FocusOf(const Snapshot& state) {
    bool hasMetabitRows = state.VisibleMetabitUpgrades >= LowUpgradeCount;
    bool hasKnowledgeRows = state.VisibleKnowledgeUpgrades >= LowUpgradeCount;
    // Both sides with enough rows, or neither, give no preference. Seven knowledge rows and two
    // metabit rows give IdeaKnowledge.
    if (hasMetabitRows == hasKnowledgeRows) return Focus::Balanced;
    return hasKnowledgeRows ? Focus::IdeaKnowledge : Focus::MetabitEntropy;
}

}   // namespace

int Planner::GetRecoveryLevel(const PredictionMatrixResearchDefinition& unit, int currentLevel, int promotion) {
    double wanted = unit.GetMultiplier(currentLevel, promotion);
    // The search halves the range, so it relies on multipliers that do not fall as the level
    // rises. The top level itself is not tested: it is the answer even if the next tier never gets
    // as strong as wanted.
    int low = 0, high = TopOf(promotion + 1);
    while (low < high) {
        int middle = (low + high) / 2;
        if (unit.GetMultiplier(middle, promotion + 1) >= wanted) high = middle;
        else low = middle + 1;
    }
    return low;
}

const TimeChamber& Planner::GetTimeChamberParameters(int index) {
    // The chambers are looked up once, at the first call, and the pointers are kept until the
    // program ends.
    static const auto chambers = [] {
        std::array<const TimeChamber*, Snapshot::IDEA_CHAMBERS> found{};
        for (size_t i = 0; i < found.size(); ++i)
            found[i] = TimeChamber::Find(fmt::format("a_idea_boost_by_time_{}", i));
        return found;
    }();
    return *chambers.at(size_t(index));
}

PredictionMatrixRecommendation Planner::Evaluate(const Snapshot& state) {
    if (!state.IsReady) return {};
    // This comes before the answer about holders, so that changes of focus, save and units are
    // noticed even while something waits to be claimed. A snapshot that is not ready leaves no
    // trace in the planner.
    Observe(state);
    if (!state.ClaimableHolders.empty())
        return {.Action = PredictionMatrixRecommendationAction::ClaimHolders, .HolderIndex = state.ClaimableHolders[0]};
    if (goal) ReviewGoal(state);

    // What a refinement has taken is won back before anything else.
    if (!goal || !IsRecovering(state, goal->unit)) {
        auto isWeakened = [&](const Weighted& row) { return IsRecovering(state, row.unit); };
        if (auto weakened = SelectWeightedUnit(state, isWeakened)) SetGoal(state, *weakened, 0, false);
    }
    if (!goal) ChooseGoal(state);
    return goal ? DescribeGoal(state) : PredictionMatrixRecommendation();
}

// With another focus, another save or a new unit, the planner chooses a new goal.
void Planner::Observe(const Snapshot& state) {
    // Once the running research agrees with the goal, there is nothing left to interrupt. That
    // also holds when there is neither a goal nor research.
    if ((goal ? std::optional(goal->unit) : std::nullopt) == state.ActiveResearch)
        goalCanInterruptActiveResearch = false;
    if (std::exchange(focus, FocusOf(state)) != FocusOf(state)) goal.reset();

    uint32_t unlocked = 0;
    for (const Weighted& row : WeightedResearchOrder)
        if (state.Track(row.unit).Unlocked) unlocked |= Bit(row.unit);
    // The exchange returns the old bits while it stores the new ones: 0011 before and 0111 now
    // leave 0100, a new unit. Units that have become locked do not count.
    bool hasNewUnit = unlocked & ~std::exchange(unlockedTracks, unlocked);
    bool isOtherSave = std::exchange(saveIdentity, state.SaveIdentity) != state.SaveIdentity;
    if (!hasNewUnit && !isOtherSave) return;
    goal.reset();
    // A new unit in the same save may push running research aside. After a change of save all its
    // units may look new, so the permission is withheld.
    goalCanInterruptActiveResearch = !isOtherSave;
}

void Planner::ReviewGoal(const Snapshot& state) {
    const auto& track = state.Track(goal->unit);
    // A finished refinement shows as a tier one higher that is not ready for the next. The goal
    // then goes on with levels in the new tier instead of being dropped.
    bool wasRefined = goal->isRefinement && track.Promotion == goal->promotion + 1 && !track.PromotionReady;
    // A level below the start, or another tier, means that the unit was changed in a way the goal
    // did not foresee, and a new choice is made.
    bool isUnderWay = track.Promotion == goal->promotion && track.Level >= goal->startLevel &&
                      (goal->isRefinement ? track.PromotionReady : track.Level < goal->targetLevel);
    if (track.IsOpen() && wasRefined) SetGoal(state, goal->unit, goal->levelAfterRefinement, true);
    else if (!track.IsOpen() || !isUnderWay) goal.reset();
}

void Planner::ChooseGoal(const Snapshot& state) {
    // Gain is scored only with the focus on ideas and knowledge. In other cases the weights
    // decide, first within the focus and then among all open units, and the target level of 0
    // tells SetGoal that no level was scored.
    ProgressionGoal best = focus == Focus::IdeaKnowledge ? SelectProgressionGoal(state) : ProgressionGoal();
    auto isInFocus = [&](const Weighted& row) {
        return focus == Focus::Balanced || row.side == Focus::Balanced || row.side == focus;
    };
    if (!best.unit) best.unit = SelectWeightedUnit(state, isInFocus);
    if (!best.unit) best.unit = SelectWeightedUnit(state, [](const Weighted&) { return true; });
    if (best.unit) SetGoal(state, *best.unit, best.targetLevel, false);
}

void Planner::SetGoal(const Snapshot& state, Unit unit, int scoredTargetLevel, bool isRecovering) {
    const auto& track = state.Track(unit);
    goal = {unit, track.Promotion, track.Level, track.Level, track.PromotionReady, scoredTargetLevel};
    // A refinement has no level to reach, so the target stays at the present level. The scored
    // level is kept in the goal for the tier that follows.
    if (goal->isRefinement) return;

    // One level is always taken, however long it lasts. With levels of 70, 80 and 60 seconds the
    // batch grows to 150, the third would make it 210, and the target ends two levels up.
    int top = TopOf(track.Promotion), target = track.Level + 1;
    Duration batch = LevelDuration(state, unit, track.Promotion, track.Level);
    for (; target < top; ++target) {
        Duration longer = batch + LevelDuration(state, unit, track.Promotion, target);
        if (longer > ResearchBatch) break;
        batch = longer;
    }
    target = std::max(target, GetRecoveryTargetLevel(state, unit));

    // A batch that is worth nothing by itself goes on to the level that was scored.
    if (target < scoredTargetLevel) {
        Projection after{unit, track.Promotion, target};
        // Speed is judged by its own growth because ProgressionGain does not include it and would
        // answer 0.
        bool pays =
            unit == ResearchSpeed ? after.Growth(state, unit) > 1 : ProgressionGain(state, after, batch.Seconds()) > 0;
        if (!pays || isRecovering) target = std::min(top, scoredTargetLevel);
    }
    goal->targetLevel = target;
}

PredictionMatrixRecommendation Planner::DescribeGoal(const Snapshot& state) {
    using enum PredictionMatrixRecommendationAction;
    Unit unit = goal->unit;
    const auto& track = state.Track(unit);
    bool isRunning = state.ActiveResearch == unit;
    if (isRunning) goalCanInterruptActiveResearch = false;
    // Advice shows multipliers with the total effects applied, while the comparisons of the
    // planner use the bare ones.
    auto effective = [&](int level, int promotion) {
        return Definitions::ApplyTotalEffectsMultiplier(unit, Multiplier(unit, level, promotion),
                                                        state.TotalEffectsMultiplier);
    };

    PredictionMatrixRecommendation advice{.Unit = unit,
                                          .Promotion = track.Promotion,
                                          .CurrentMultiplier = effective(track.Level, track.Promotion),
                                          .CanInterruptActiveResearch = goalCanInterruptActiveResearch};
    if (goal->isRefinement) {
        int next = track.Promotion + 1;
        advice.Action = Refine;
        advice.TargetLevel = track.Level;
        // A refinement starts the next tier at level 0, so this may be lower than the current
        // multiplier. The recovery level and time tell how long that lasts.
        advice.TargetMultiplier = effective(0, next);
        advice.NextMaximumMultiplier = effective(TopOf(next), next);
        advice.RecoveryLevel = GetRecoveryLevel(*Definitions::TryGet(unit), track.Level, track.Promotion);
        advice.RecoveryTime = EstimateTime(state, unit, next, 0, advice.RecoveryLevel);
    } else {
        advice.Action = isRunning ? ContinueResearch : StartResearch;
        advice.TargetLevel = goal->targetLevel;
        advice.TargetMultiplier = effective(goal->targetLevel, track.Promotion);
        advice.RemainingTime = EstimateTime(state, unit, track.Promotion, track.Level, goal->targetLevel);
    }
    return advice;
}

}   // namespace game
