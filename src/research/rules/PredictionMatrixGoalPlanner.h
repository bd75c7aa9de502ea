#pragma once

#include "research/rules/PredictionMatrixRecommendation.h"

namespace game {

struct TimeChamber;

// Chooses a unit and a level to research it to, and stays with that goal until it is reached or the game has changed:
// advice that changes with every look helps nobody.
class PredictionMatrixGoalPlanner {
public:
    using Unit = PredictionMatrixUnitType;
    using Snapshot = PredictionMatrixRecommendationSnapshot;

    // The side whose store in the reality engine still has much to sell.
    enum class ResearchFocus : int { Balanced, IdeaKnowledge, MetabitEntropy };

    PredictionMatrixRecommendation Evaluate(const Snapshot& state);

    // The level of the next tier at which the unit is as strong as it is at `currentLevel` now.
    static int GetRecoveryLevel(const PredictionMatrixResearchDefinition& unit, int currentLevel, int promotion);
    static const TimeChamber& GetTimeChamberParameters(int index);   // a chamber for ideas; throws for a wrong index

private:
    struct Goal {
        Unit unit;
        int promotion, startLevel, targetLevel;
        bool isRefinement;
        int levelAfterRefinement;   // the goal after a refinement is at least this level
    };

    void Observe(const Snapshot& state);
    void ReviewGoal(const Snapshot& state);
    void ChooseGoal(const Snapshot& state);
    void SetGoal(const Snapshot& state, Unit unit, int scoredTargetLevel, bool isRecovering);
    PredictionMatrixRecommendation DescribeGoal(const Snapshot& state);

    ResearchFocus focus = ResearchFocus::Balanced;
    std::optional<int64_t> saveIdentity;
    uint32_t unlockedTracks = 0;   // a bit for each unit
    std::optional<Goal> goal;
    bool goalCanInterruptActiveResearch = false;
};

}   // namespace game
