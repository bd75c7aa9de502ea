/*
 * Steps the automations of a scene in a fixed order while the simulation runs, and flips their
 * shared switches together.
 */
#include "tuning/rules/live/Tuner.h"

#include "boosts/rules/Boost.h"
#include "core/Constants.h"
#include "core/Simulation.h"
#include "core/TuningSwitches.h"

namespace game {

void Tuner::OnFrame() {
    if (!Simulation::Running()) return;
    // The stage is a public pointer that can be exchanged at any time, so it is handed on anew in
    // each frame.
    debugAutomation.stage = stage;
    debugAutomation.Step();
    automation.Step(*stage);
    predictionMatrixAutomation.Step();
    tickUpgradesAutomation.Step();
}

void Tuner::ApplyAutoSimState(bool value) {
    FullAutoRun::SetFullAuto(value);
    TuningSwitches::buysAll = value;
    DebugAutomation::SetReBuyMode(value);
    Constants::SkipCutscenes = value;
    Constants::AutoClaimMissions = value;
    SetExactTwoXBoost(value);
    TuningAutomation_PredictionMatrix::SetAutoPredictionMatrix(value);
}

void Tuner::SetExactTwoXBoost(bool value) {
    constexpr double TwoXBoostMinutes = 959;
    // Switching off sets the timers to 0 minutes.
    ADBoostButton::DEBUGResetAll2XBoostTimers(value ? TwoXBoostMinutes : 0);
}

}   // namespace game
