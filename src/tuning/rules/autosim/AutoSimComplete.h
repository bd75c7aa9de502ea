#pragma once

#include "tuning/rules/BreachSteps.h"
#include "tuning/rules/SidePacing.h"
#include "tuning/rules/TuningModules.h"
#include "tuning/rules/autosim/AutoSim.h"

namespace game {

// The whole game, played by itself: besides buying and rebooting it claims missions, takes levels, follows the
// prediction matrix, goes through the breach, and is given the ranks of the other simulations. It needs a running
// simulation, and no scene:
//
//     AutoSimComplete run;
//     run.settings.endAt = "item_lizard";
//     run.Play();
class AutoSimComplete final : public AutoSim {
public:
    AutoSimComplete();
    ~AutoSimComplete() override;

    void StartSim();
    void EndNow();   // without waiting for the next round
    void Step();     // what is done in one frame
    void Play();     // from the start to the end in one call; only on a stage without a screen

    // The run ends when this is the next thing to do.
    void EndBefore(BreachStep step);

    std::string lastPurchase;   // "item_dna x5"

    // -- Texts for those who watch the run
    std::string ParamsText() const;
    std::string StateText() const;
    std::string StatusLine() const;
    std::string StatusJson() const;
    std::string StatusHtml() const;

    // --- Called by nobody today

    // How much this run prefers an upgrade of the reality engine; to a Hare all are alike.
    int GetCompletePrio(const ItemInfo& item) const;

private:
    struct Switches {
        bool skipsCutscenes, claimsMissions, researchesWithoutFrames;
    };

    void RenderRound(const SimRound& played);
    void Research(double seconds);
    void OnEnd();
    void PutSwitchesBack();

    std::optional<Switches> before;   // the switches as they were; none unless a run is under way
    SidePacing dinosaurs{SimulationOrigin::Dinosaurs}, beyond{SimulationOrigin::Beyond};
    TuningAutomation_PredictionMatrix matrix;
};

// Plays so many seconds from where the player is, or up to a step of the breach.
void PlayAhead(double seconds, BreachStep until = BreachStep::None);

}   // namespace game
