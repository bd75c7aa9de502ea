#pragma once

#include "core/TuningSwitches.h"
#include "engine/scene/Component.h"
#include "tuning/rules/TuningModules.h"
#include "tuning/rules/autosim/DebugAutomation.h"
#include "tuning/rules/live/TuningAutomation.h"

namespace game {

// All that plays for a tuner in one scene. It stands on the tuning panel, or alone in a run that a launcher has
// started. The switches outlive it, so that the next scene's goes on where this one was.
class Tuner final : public engine::Component {
public:
    inline static engine::Ref<Tuner> instance;

    AutoPlayStage* stage = &AutoPlayStage::WithoutScreen();
    DebugAutomation debugAutomation;

    // Seven switches at once: full auto, the buying loop, the reality engine, cutscenes skipped, missions claimed, the
    // boost, and the prediction matrix.
    static void ApplyAutoSimState(bool value);
    static void SetExactTwoXBoost(bool value);

    void OnCreate() override { instance = this; }
    void OnFrame() override;

private:
    engine::Lock::Hold presence = TuningSwitches::isTunerThere.Take();
    TuningAutomation automation;
    TuningAutomation_PredictionMatrix predictionMatrixAutomation;
    TuningAutomation_TickUpgrades tickUpgradesAutomation;
};

}   // namespace game
