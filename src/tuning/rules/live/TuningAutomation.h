#pragma once

#include "core/Cry.h"
#include "tuning/rules/SidePacing.h"
#include "tuning/rules/live/FullAutoRun.h"

namespace game {

class ItemInfo;

// The tuner's buying loop. Unlike an AutoSim it plays the running game, at whatever speed that has: it buys in a fixed
// order, taps, spends chips, passes gates, and is given sharks and the other simulations' ranks as they would come. In
// an event it buys and taps. It never spends Varadodiz. Its switches are TuningSwitches::buysAll and isFullAuto.
class TuningAutomation {
public:
    void Step(AutoPlayStage& stage);   // in every frame

    static void TriggerTap();
    // New generators, the dearest first; research, the cheapest first; then more of the old ones, as the stores list
    // them. Ideas come before entropy. Only what can be paid.
    std::vector<ItemInfo*> BuildPrimaryPurchaseOrder();
    static int GetAutomationGeneratorBuyAmount(int affordable);
    static bool IsItemPrimaryMainSim(const ItemInfo& item);

private:
    // Pass is true whenever the interval is over, and then counts from 0 again.
    struct Timer {
        double interval, passed = 0;
        bool Pass(double seconds);
    };

    void StepMainSimulation(AutoPlayStage& stage, double seconds);
    void StepEvent(double seconds);
    void UpdateSideSimulationPacing();

    Timer genTimer{0.1}, researchTimer{0.25}, tapTimer{0.5}, metaProgressTimer{60};
    Timer generatorStoreSortTimer{1, 1};
    bool isSortDue = true;

    struct Side {
        SidePacing pacing;
        std::optional<int> targetRank{};
    };
    std::array<Side, 2> sides{{{SidePacing(SimulationOrigin::Dinosaurs)}, {SidePacing(SimulationOrigin::Beyond)}}};
    std::optional<double> lastAge;   // the run's age when the ranks were paced last
    FullAutoRun fullAuto;
};

}   // namespace game
