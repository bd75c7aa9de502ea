#pragma once

namespace game {

// The game's side of a tuning run that a script has started with "-tuningStatus FILE": it switches full auto on, and
// keeps that file up to date, so that the script can tell a game that starts from one that runs, has finished or has
// failed. Without that option nothing here does anything.
class TuningAutomation_AutoLauncher {
public:
    // Options of the command line, each with a value.
    static constexpr const char *StatusArgument = "-tuningStatus", *RunIdArgument = "-tuningRunId",
                                *AttemptArgument = "-tuningAttempt", *CommitArgument = "-tuningCommit",
                                *StartedUtcArgument = "-tuningStartedUtc";

    static bool HasManagedRun();
    static std::string ManagedRunState();   // "initializing", "ready", "running", "completed", "failed" or ""

    static void InitializeManagedRun();
    static void Step();        // in every frame of the program; ends it when the run is over
    static void OnAppQuit();   // completes the run, unless it has failed or never began

    static void MarkManagedRunReady();
    static void WriteManagedRunHeartbeat();
    static void MarkManagedRunCompleted(const std::string& message);
    static void MarkManagedRunFailed(const std::string& message, int exitCode);   // never after "completed"
    static void RecordManagedAutorunSaves(const std::string& state, const std::string& directory,
                                          const std::string& message);
    static void RecordManagedReportUpload(const std::string& state, const std::string& sheetId,
                                          const std::string& playerName, const std::string& dataTimestamp);

    // Switches everything on. False, with the reason, while that isn't possible yet.
    static bool TryLaunchFullAuto(bool fastRebootsEnabled, std::string& waitingReason);
};

}   // namespace game
