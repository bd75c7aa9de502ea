#pragma once

#include "economy/TimeTokens.h"
#include "research/rules/PredictionMatrixRecommendation.h"

namespace MissionsV2 {
struct Mission;
}

// Chores that automated play takes over. Each waits without a word while what it needs is missing.
namespace game {

// Lets something happen four times a second of real time, however fast the game runs.
class FourTimesASecond {
public:
    bool IsDue();

private:
    double next = 0;
};

// Completes what missions ask of hands and eyes, while Constants::AutoClaimMissions is on.
class TuningAutomation_Missions {
public:
    void Step();          // in every frame
    static void Pass();   // completes and claims at once all that is due
    static bool CompleteSpecialObjectives(MissionsV2::Mission* mission);   // true if there were any

private:
    FourTimesASecond chapters;
};

// Buys the generators that the lanes ask for, while one costs little. Most are too weak by then to be chosen
// otherwise.
void BuyGeneratorsForMissions();

// Does what the prediction matrix recommends.
class TuningAutomation_PredictionMatrix {
public:
    // The switch outlives every scene.
    static bool IsAutoPredictionMatrixEnabled();
    static void SetAutoPredictionMatrix(bool value);

    void Step();
    void Pass();   // follows the recommendation at once, whatever the switch says

private:
    FourTimesASecond cadence;
    PredictionMatrixSchedulingContext schedulingContext;
};

// Spends time tokens, once something earns them.
class TuningAutomation_TickUpgrades {
public:
    inline static engine::Lasting<bool> AutoTickUpgrades = false;
    inline static engine::Lasting<double> SecondaryUpgradeCostRatio = 0.2;

    void Step();

    // Chooses the cheapest upgrade besides the yield if it costs at most this part of the yield's price, and otherwise
    // the yield.
    static ChronosUpgradeType SelectNextUpgrade(const std::function<BigNumber(ChronosUpgradeType)>& costOf,
                                                double secondaryUpgradeCostRatio);

private:
    FourTimesASecond cadence;
};

}   // namespace game
