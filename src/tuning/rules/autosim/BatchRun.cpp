/*
 * Drives an AutoSimComplete from the frames of the program. Step waits until the stage is ready,
 * starts the monitor and the run once, and from then on plays rounds and passes on the status. The
 * end comes through the run's OnComplete, which leads to Finish.
 */
#include "tuning/rules/autosim/BatchRun.h"

#include "save/SaveSystem.h"

using namespace engine;

namespace game {

BatchRun::BatchRun(AutoSimComplete& run) : run(run), waitStart(clocks().RealTime()), lastWaitLog(waitStart) {
    // The run keeps a pointer into this object, which must therefore live as long as the run may
    // log.
    run.log = &log;
    run.OnComplete.Connect(this, [this] { Finish(); });
}

void BatchRun::Step(double workSeconds) {
    if (!hasStarted) return WaitForReadyThenStart();
    EmitHeadlessStatus();
    double end = clocks().WorkTime() + workSeconds;
    // Plays one round even with a budget of 0. The clock is read after a round, so the last one
    // may exceed the budget.
    do {
        if (monitor.IsStopRequested()) run.StopSim();
        run.Step();
    } while (run.IsActive() && workSeconds > 0 && clocks().WorkTime() < end);
}

void BatchRun::WaitForReadyThenStart() {
    double now = clocks().RealTime();
    if (run.stage->IsReady()) {
        LogInfo("[AUTOSIM] Ready after {:.1f}s, starting sim.", now - waitStart);
        hasStarted = true;
        // The answer is ignored: without a free port the run goes on unwatched.
        monitor.Start(run.settings.monitorPort);
        run.StartSim();
    } else if (now - lastWaitLog > StatusEmitIntervalSeconds) {
        lastWaitLog = now;
        LogInfo("[AUTOSIM] Waiting for item list / game controller to finish loading...");
    }
}

void BatchRun::EmitHeadlessStatus() {
    if (clocks().RealTime() - lastStatusEmit < StatusEmitIntervalSeconds || !run.stage->IsReady()) return;
    lastStatusEmit = clocks().RealTime();
    LogInfo("{}", run.StatusLine());
    monitor.UpdateSnapshot(run.StatusJson(), run.StatusHtml());
}

void BatchRun::Finish() {
    monitor.Stop();
    LogInfo("{}", run.StatusLine());
    bool isSaved = SaveSystem::SaveGameAndWait();
    run.report->Write(AutoSimLogFile("Report"), "AutoSim");
    log.Write(AutoSimLogFile("RealityEngine"));
    // The wish to stop can still be read here, as Stop leaves that flag alone.
    bool isSuccess = isSaved && (run.HasReachedEnd() || monitor.IsStopRequested());
    LogInfo("{}", isSuccess ? "SUCCESS" : "FAILURE");
    OnFinished.Raise(isSuccess);
}

}   // namespace game
