#pragma once

#include "tuning/rules/autosim/AutoSimComplete.h"
#include "tuning/rules/autosim/AutoSimMonitorServer.h"
#include "tuning/rules/autosim/TuningLog.h"

namespace game {

// A complete run that nobody attends. It begins when the main simulation stands, tells the log and the monitor how it
// goes, and at its end saves and writes its report.
class BatchRun : public engine::Mortal {
public:
    static constexpr double StatusEmitIntervalSeconds = 5;

    explicit BatchRun(AutoSimComplete& run);

    // Is called in every frame. Plays one round, or as many as fit into so many seconds of work.
    void Step(double workSeconds = 0);

    // True when the end item was reached or somebody has asked for the end, and the game is saved.
    engine::Event<bool> OnFinished;
    AutoSimMonitorServer monitor;

private:
    void WaitForReadyThenStart();
    void EmitHeadlessStatus();
    void Finish();

    AutoSimComplete& run;
    TuningLog log;
    bool hasStarted = false;
    double waitStart, lastWaitLog, lastStatusEmit = -999;   // in real time
};

}   // namespace game
