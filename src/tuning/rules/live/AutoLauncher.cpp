/*
 * Lets the game play unattended for an outside launcher and reports the run in a JSON file. Status
 * loads that file once, fills its gaps from the command line and keeps the result in memory; later
 * changes are made there and written out whole by Write. A run goes from "initializing" through
 * "ready" and "running" to "completed" or "failed", after which Step does nothing.
 * InitializeManagedRun has to come before the first Step, because it starts the timers that Step
 * reads.
 */
#include "tuning/rules/live/AutoLauncher.h"

#include <unistd.h>

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/ParseNumbers.h"
#include "core/TimeStamp.h"
#include "core/TuningSwitches.h"
#include "engine/net/Json.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "engine/system/Options.h"
#include "tuning/rules/live/Tuner.h"

using namespace engine;

namespace game {

using Launcher = TuningAutomation_AutoLauncher;

namespace {

// --- The command line

Lasting<std::map<std::string, std::string>> arguments;

// An argument that is given twice keeps its first value. A script may have no value for its last one.
AddOption Argument(const char* name, const char* value, const char* help) {
    return AddOption(name, value, help, [name](const std::string& given) {
        arguments->emplace(name, given);
        return "";
    });
}

const AddOption OPTIONS[] = {
    Argument(Launcher::StatusArgument, "[FILE]",
             "let the game play itself at full speed, and tell in this file how it stands; best with --data"),
    Argument(Launcher::RunIdArgument, "[ID]", "for the file of -tuningStatus: the name of the run"),
    Argument(Launcher::AttemptArgument, "[N]", "for the file of -tuningStatus: which attempt it is"),
    Argument(Launcher::CommitArgument, "[ID]", "for the file of -tuningStatus: what the game was built from"),
    Argument(Launcher::StartedUtcArgument, "[TIME]", "for the file of -tuningStatus: when the run was started")};

// --- The file

// The launcher relies on the keys of the file and on their order. It knows the game as Vantor.
struct ManagedRunStatus {
    // Reading and writing share this list, so a member added here is handled in both directions.
    // Self may be const or not. ReadStatus treats whatever is no int64_t as text, so a member of
    // another type needs a case there.
    template <class Self, class Visit>
    static void ForEachMember(Self& self, Visit member) {
        member("version", self.version);
        member("runId", self.runId);
        member("state", self.state);
        member("message", self.message);
        member("vantorPid", self.pid);
        member("commit", self.commit);
        member("startedUtc", self.startedUtc);
        member("updatedUtc", self.updatedUtc);
        member("readyAtUtc", self.readyAtUtc);
        member("completedAtUtc", self.completedAtUtc);
        member("reportUploadState", self.reportUploadState);
        member("reportSheetId", self.reportSheetId);
        member("reportPlayerName", self.reportPlayerName);
        member("reportUploadedUtc", self.reportUploadedUtc);
        member("reportDataTimestamp", self.reportDataTimestamp);
        member("reportRowCount", self.reportRowCount);
        member("reportPayloadPath", self.reportPayloadPath);
        member("autorunSaveState", self.autorunSaveState);
        member("autorunSaveDirectory", self.autorunSaveDirectory);
        member("autorunSaveMessage", self.autorunSaveMessage);
        member("heartbeatUnixSeconds", self.heartbeatUnixSeconds);
        member("attempt", self.attempt);
        member("exitCode", self.exitCode);
    }

    int64_t version = 1, pid = 0, reportRowCount = 0, heartbeatUnixSeconds = 0, attempt = 0, exitCode = 0;
    std::string runId, state, message, commit, startedUtc, updatedUtc, readyAtUtc, completedAtUtc;
    std::string reportUploadState, reportSheetId, reportPlayerName, reportUploadedUtc, reportDataTimestamp;
    std::string reportPayloadPath, autorunSaveState, autorunSaveDirectory, autorunSaveMessage;
};

std::filesystem::path StatusPath() {
    std::error_code ignored;
    return std::filesystem::absolute((*arguments)[Launcher::StatusArgument], ignored);
}

ManagedRunStatus ReadStatus(const std::filesystem::path& path) {
    std::error_code ignored;
    // A file that doesn't exist yet is a normal start and gives no warning.
    if (!std::filesystem::exists(path, ignored)) return {};
    try {
        std::optional<std::string> text = ReadFile(path);
        if (!text) throw std::runtime_error("it can't be read");
        std::optional<Json> json = Json::Parse(*text);
        if (!json) throw JsonError("it is no JSON");
        // Kept local until every key is read: after a fault halfway, the caller gets a default
        // status and not a partly filled one.
        ManagedRunStatus status;
        ManagedRunStatus::ForEachMember(status, [&]<class Value>(const char* key, Value& value) {
            if constexpr (std::same_as<Value, int64_t>) value = (*json)[key].Int64();
            else value = (*json)[key].Text();
        });
        return status;
    } catch (const std::runtime_error& error) {
        LogWarning("[Tuning Auto Launcher] Could not read managed run status '{}': {}", path.string(), error.what());
        return {};
    }
}

// Null without a managed run. Values in the launcher's file win over those of the command line.
ManagedRunStatus* Status() {
    static Lasting<std::optional<ManagedRunStatus>> loaded;
    // Tested before anything is loaded, so a game without a managed run never touches a file.
    if (!Launcher::HasManagedRun()) return nullptr;
    if (*loaded) return &**loaded;
    ManagedRunStatus& status = loaded->emplace(ReadStatus(StatusPath()));
    if (status.runId.empty()) status.runId = (*arguments)[Launcher::RunIdArgument];
    if (status.commit.empty()) status.commit = (*arguments)[Launcher::CommitArgument];
    if (status.startedUtc.empty()) status.startedUtc = (*arguments)[Launcher::StartedUtcArgument];
    std::optional<int> attempt = Tarn::Util::StringUtil::TryParseIntInvariant((*arguments)[Launcher::AttemptArgument]);
    // Zero is the default and means that the file gave no attempt: with 0 in the file and "3" on
    // the command line, the attempt is 3.
    if (status.attempt < 1 && attempt) status.attempt = *attempt;
    return &status;
}

// The present time as a text such as "2026-01-01T12:00:00.0000000Z".
std::string Now() {
    TimePoint now = clocks().Utc();
    // The fraction is padded with zeros in front: a remainder of 1234 ticks is written as
    // ".0001234".
    return fmt::format("{}.{:07}Z", ReplaceAll(WriteIsoTime(now), " ", "T"), now.Ticks() % Duration::TICKS_PER_SECOND);
}

void Write(ManagedRunStatus& status) {
    // Set anew at every write, so the file names the present process even if an earlier one left
    // its own number there.
    status.pid = getpid();
    status.updatedUtc = Now();
    status.heartbeatUnixSeconds = int64_t(clocks().Utc().UnixSeconds());
    std::vector<std::string> lines;
    // The lines are put together by hand, which keeps the keys in the order of ForEachMember.
    ManagedRunStatus::ForEachMember(status, [&](const char* key, const auto& value) {
        lines.push_back(fmt::format("    \"{}\": {}", key, Json(value).ToString()));
    });
    std::error_code ignored;
    // An error here needs no report of its own, since WriteFile then fails below and that is
    // logged.
    std::filesystem::create_directories(StatusPath().parent_path(), ignored);
    std::string fault;
    if (!WriteFile(StatusPath(), fmt::format("{{\n{}\n}}\n", fmt::join(lines, ",\n")), &fault))
        LogWarning("[Tuning Auto Launcher] Could not update managed run status '{}': {}", StatusPath().string(), fault);
}

void UpdateManagedStatus(const char* state, const std::string& message, int exitCode = 0) {
    ManagedRunStatus* status = Status();
    // Lets the Mark functions be called in any game: without a managed run they have no effect.
    if (!status) return;
    status->state = state;
    status->message = message;
    status->exitCode = exitCode;
    Write(*status);
}

bool IsOver() { return Launcher::ManagedRunState() == "completed" || Launcher::ManagedRunState() == "failed"; }

Lasting<double> beganAt = 0, lastHeartbeat = 0;   // in real time

}   // namespace

// A blank file name counts as no managed run. The first test also keeps operator[] from adding an
// entry to an empty map.
bool Launcher::HasManagedRun() { return !arguments->empty() && !Trim((*arguments)[StatusArgument]).empty(); }
std::string Launcher::ManagedRunState() { return Status() ? Status()->state : ""; }

void Launcher::InitializeManagedRun() {
    // Both timers start together: the first heartbeat is due after 5 seconds, and the start has
    // failed after 60.
    beganAt = lastHeartbeat = clocks().RealTime();
    UpdateManagedStatus("initializing", "Vantor opened and is preparing the tuning playtest.");
}

void Launcher::MarkManagedRunReady() {
    // Only the first time is kept, including one that the file already had when it was loaded.
    if (Status() && Status()->readyAtUtc.empty()) Status()->readyAtUtc = Now();
    UpdateManagedStatus("ready", "FullAuto and all companion automation are enabled.");
}

void Launcher::WriteManagedRunHeartbeat() {
    ManagedRunStatus* status = Status();
    // A heartbeat after the end would change the times of a finished run.
    if (!status || IsOver()) return;
    // While the run is "initializing", a heartbeat renews the times only. Step relies on that
    // state to go on trying to launch.
    if (status->state == "ready" || status->state == "running") {
        status->state = "running";
        status->message = "FullAuto is running.";
    }
    Write(*status);
}

void Launcher::MarkManagedRunCompleted(const std::string& message) {
    if (Status()) Status()->completedAtUtc = Now();
    UpdateManagedStatus("completed", message);
}

void Launcher::MarkManagedRunFailed(const std::string& message, int exitCode) {
    // A run that was completed stays so, whatever goes wrong afterwards.
    if (ManagedRunState() != "completed") UpdateManagedStatus("failed", message, exitCode);
}

void Launcher::RecordManagedAutorunSaves(const std::string& state, const std::string& directory,
                                         const std::string& message) {
    // There is no test for the end of the run here: the outcome of the saves can be noted after
    // it, and the state stays as it is.
    ManagedRunStatus* status = Status();
    if (!status) return;
    status->autorunSaveState = state;
    status->autorunSaveDirectory = directory;
    status->autorunSaveMessage = message;
    Write(*status);
}

void Launcher::RecordManagedReportUpload(const std::string& state, const std::string& sheetId,
                                         const std::string& playerName, const std::string& dataTimestamp) {
    ManagedRunStatus* status = Status();
    if (!status) return;
    status->reportUploadState = state;
    status->reportSheetId = sheetId;
    status->reportPlayerName = playerName;
    status->reportDataTimestamp = dataTimestamp;
    // Any other state clears the time of an earlier upload.
    status->reportUploadedUtc = state == "uploaded" ? Now() : "";
    Write(*status);
}

// All switches take effect at once, so a run that has a tuner needs no further check.
bool Launcher::TryLaunchFullAuto(bool fastRebootsEnabled, std::string& waitingReason) {
    // The order matters: the stage may be asked only once there is a tuner.
    waitingReason = !Tuner::instance                     ? "Tuning UI has not spawned."
                    : !Tuner::instance->stage->IsReady() ? "Tuning automation has not initialized."
                                                         : "";
    if (!waitingReason.empty()) return false;
    Tuner::ApplyAutoSimState(true);
    TuningAutomation_TickUpgrades::AutoTickUpgrades = true;
    TuningSwitches::fastReboots = fastRebootsEnabled;
    return true;
}

void Launcher::Step() {
    constexpr double HEARTBEAT = 5, LONGEST_START = 60;
    if (!HasManagedRun() || IsOver()) return;
    double now = clocks().RealTime();
    if (now - lastHeartbeat >= HEARTBEAT) {
        lastHeartbeat = now;
        WriteManagedRunHeartbeat();
    }
    if (ManagedRunState() == "initializing") {
        std::string waitingReason;
        // Tried again in each Step until it succeeds or the 60 seconds are over. The last reason
        // for waiting then becomes the message of the failure.
        if (TryLaunchFullAuto(true, waitingReason)) return MarkManagedRunReady();
        if (now - beganAt < LONGEST_START) return;
        // Marked before Quit, so that OnAppQuit no longer finds the run "initializing" and doesn't
        // replace the reason with its own.
        MarkManagedRunFailed(waitingReason, 1);
        application().Fail();
        return application().Quit();
    }
    if (Tuner::instance) Tuner::instance->stage->ClosePanels();   // nobody is there to answer them
    const std::string& end = AutoSimSettings::Loaded().endAt;
    if (!GameScene::IsMainSim() || !ItemInfo::FindItem(end).OwnsAnyAmountOf()) return;
    // Here too the state comes before Quit; OnAppQuit then sees that the run is over and keeps
    // this message.
    MarkManagedRunCompleted(fmt::format("The run has reached {}.", end));
    application().Quit();
}

void Launcher::OnAppQuit() {
    // Closing the game counts as a failure before the launch and as completion after it. Without a
    // managed run the state is empty, which leads to the second branch, where nothing is written.
    if (ManagedRunState() == "initializing") {
        application().Fail();
        MarkManagedRunFailed("Deep Time was closed before the run began.", 1);
    } else if (!IsOver()) {
        MarkManagedRunCompleted("Deep Time was closed.");
    }
}

}   // namespace game
