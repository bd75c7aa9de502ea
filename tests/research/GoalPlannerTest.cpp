#include <gtest/gtest.h>

#include "research/rules/PredictionMatrixGoalPlanner.h"

using namespace engine;

namespace game {

namespace {

using enum PredictionMatrixUnitType;
using enum PredictionMatrixRecommendationAction;
using Recommendation = PredictionMatrixRecommendation;

class GoalPlanner : public testing::Test {
protected:
    GoalPlanner() {
        state.IsReady = true;
        Set(Entropy, 0);
        Set(Ideas, 0);
    }

    void Set(PredictionMatrixUnitType unit, int level, int promotion = 0) {
        bool isAtTop = level == 10 * (promotion + 1);
        state.Track(unit) = {level, promotion, true, isAtTop && promotion < 9, isAtTop && promotion == 9};
    }
    auto Advice() {
        Recommendation advice = planner.Evaluate(state);
        return std::tuple(advice.Action, advice.Unit, advice.TargetLevel);
    }

    PredictionMatrixRecommendationSnapshot state;
    PredictionMatrixGoalPlanner planner;
};

TEST_F(GoalPlanner, StaysWithABatchOfLevelsUntilItIsDone) {
    EXPECT_EQ(Advice(), std::tuple(StartResearch, Ideas, 7))
        << "ideas win the tie; seven levels fit into three minutes";
    state.ActiveResearch = Ideas;
    Set(Ideas, 6);
    EXPECT_EQ(Advice(), std::tuple(ContinueResearch, Ideas, 7));
    state.ClaimableHolders = {2, 3};
    EXPECT_EQ(planner.Evaluate(state).HolderIndex, 2);
    state.ClaimableHolders.clear();
    EXPECT_EQ(Advice(), std::tuple(ContinueResearch, Ideas, 7));
    Set(Ideas, 7);
    EXPECT_EQ(Advice(), std::tuple(StartResearch, Entropy, 7));
}

TEST_F(GoalPlanner, WinsBackWhatARefinementTookBeforeAnythingElse) {
    Set(Ideas, 100, 9);
    Set(Entropy, 10);
    Recommendation refinement = planner.Evaluate(state);
    EXPECT_EQ(std::tuple(refinement.Action, refinement.RecoveryLevel, refinement.NextMaximumMultiplier),
              std::tuple(Refine, 7, 4.0));
    Set(Ideas, 0);
    for (auto [level, unit] : {std::pair{6, Entropy}, {7, Ideas}}) {
        Set(Entropy, level, 1);
        EXPECT_EQ(PredictionMatrixGoalPlanner().Evaluate(state).Unit, unit) << level;
    }
}

TEST_F(GoalPlanner, TurnsToTheSideThatStillHasUpgradesToBuy) {
    struct Case {
        int metabitRows, knowledgeRows;
        PredictionMatrixUnitType unit;
    };
    Set(Entropy, 4);
    Set(Ideas, 9);
    Set(Metabit, 9);
    Set(Knowledge, 0);
    Set(IdeaKnowledgeChambers, 0);   // worth nothing without a chamber
    for (auto [metabitRows, knowledgeRows, unit] :
         {Case{5, 5, IdeaKnowledgeChambers}, {5, 4, Metabit}, {4, 5, Knowledge}}) {
        state.VisibleMetabitUpgrades = metabitRows;
        state.VisibleKnowledgeUpgrades = knowledgeRows;
        EXPECT_EQ(planner.Evaluate(state).Unit, unit) << metabitRows << " " << knowledgeRows;
    }
    Set(Knowledge, 9);
    state.OwnedIdeaChambers = 0b111;
    state.ChamberElapsedSeconds = 86400;
    EXPECT_EQ(planner.Evaluate(state).Unit, IdeaKnowledgeChambers);
    for (auto unit : {Ideas, Knowledge, IdeaKnowledgeChambers}) Set(unit, 100, 9);
    EXPECT_EQ(planner.Evaluate(state).Unit, Metabit) << "its own side has nothing left";
    EXPECT_THROW(PredictionMatrixGoalPlanner::GetTimeChamberParameters(6), std::out_of_range);
}

TEST_F(GoalPlanner, LetsAnAutomatedPlayerFinishALevelUnlessAUnitIsNew) {
    state.ActiveResearch = Entropy;
    auto follow = [&](PredictionMatrixSchedulingContext context, bool takeControl = false) {
        return Recommendation::ForAutomation(state, planner.Evaluate(state), context, takeControl);
    };
    Recommendation first = follow({});
    EXPECT_EQ(follow(first.Context).Action, ContinueResearch);
    EXPECT_EQ(follow(first.Context, true).Unit, Ideas);
    Set(Entropy, 1);
    EXPECT_EQ(follow(first.Context).Unit, Ideas);
    Set(Metabit, 0);
    EXPECT_EQ(follow({}).Action, StartResearch);
    ++state.SaveIdentity;
    EXPECT_EQ(follow({}).Action, ContinueResearch);
}

}   // namespace

}   // namespace game
