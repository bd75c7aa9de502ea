/*
 * Looks once per launch at the records of ended processes, drops those reported before and reports
 * the rest from the oldest to the newest. The time of the newest record is kept in the preferences
 * and marks how far reporting has come. With 100 stored and records of 130, 120 and 90, it reports
 * 120, then 130, and stores 130.
 */
#include "core/ExitInfoReporter.h"

#include "core/CrashReporter.h"
#include "core/MemoryStatsLogger.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Telemetry.h"
#include "engine/base/Digits.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace game {

namespace {

using engine::FirstCharacters;

constexpr const char* kPrefLastTimestamp = "ExitInfo_LastTimestamp";
constexpr int kMaxRecords = 5;

engine::Lasting<bool> checkedThisLaunch = false;

// The notes are empty for exits other than the last run's, so those are judged by their reason
// alone.
bool IsSerious(const ExitRecord& exit, std::string_view state, std::string_view lastPoint) {
    using enum ExitRecord::Reason;
    return exit.reason == CRASH || exit.reason == CRASH_NATIVE || exit.reason == ANR || state == "foreground" ||
           lastPoint.starts_with(MemoryStatsLogger::SIGN_IN) || lastPoint.starts_with("ad_show");
}

void Report(const ExitRecord& exit, std::string_view state, std::string_view lastPoint) {
    std::string reason(engine::NameOf(exit.reason));
    // A reason without a name is still told apart by its number.
    if (reason.empty()) reason = fmt::format("code_{}", int(exit.reason));
    std::string process = exit.mainProcess ? "main" : "other";
    CrashReporter::Breadcrumb(
        "exit", "prev",
        fmt::format("reason={} importance={} status={} pssMB={} proc={} desc={}", reason, exit.importance, exit.status,
                    exit.pssKB / 1024, process, FirstCharacters(exit.description, 80)),
        CrashReporter::Limit::Always);
    if (!IsSerious(exit, state, lastPoint)) return;
    Telemetry::LogEvent("app_exit_info", {{"reason", reason},
                                          {"importance", exit.importance},
                                          {"status", exit.status},
                                          {"pss_mb", exit.pssKB / 1024},
                                          {"rss_mb", exit.rssKB / 1024},
                                          {"desc", std::string(FirstCharacters(exit.description, 100))},
                                          {"prev_state", std::string(state)},
                                          {"last_point", std::string(FirstCharacters(lastPoint, 100))},
                                          {"proc", process}});
}

// Newest first. A new installation reports only the newest exit.
std::vector<ExitRecord> UnreportedExits(TelemetrySink& sink) {
    std::vector<ExitRecord> exits = sink.RecentExits(kMaxRecords);
    std::ranges::sort(exits, std::greater(), &ExitRecord::timestamp);
    if (auto last = engine::ReadInteger(PlayerPrefsUtil::GetString(kPrefLastTimestamp))) {
        std::erase_if(exits, [&](const ExitRecord& exit) { return exit.timestamp <= *last; });
    } else if (!exits.empty()) {
        // On an empty list resize would add a blank record, hence the test before it.
        exits.resize(1);
    }
    return exits;
}

}   // namespace

void ExitInfoReporter::CheckOnce(std::string_view prevState, std::string_view prevLastPoint) {
    // The flag is set before the sink is looked at, so a call without a sink also uses up the
    // launch.
    if (std::exchange(*checkedThisLaunch, true) || !Telemetry::Sink()) return;
    try {
        std::vector<ExitRecord> exits = UnreportedExits(*Telemetry::Sink());
        if (exits.empty()) return;
        // The list is newest first, so this is the latest exit of the main process, which the
        // notes are taken to describe. If there is none, the iterator is the end and no exit gets
        // the notes.
        auto lastRun = std::ranges::find(exits, true, &ExitRecord::mainProcess);
        for (auto exit = exits.end(); exit != exits.begin();) {
            bool isLastRun = --exit == lastRun;
            Report(*exit, isLastRun ? prevState : "", isLastRun ? prevLastPoint : "");
        }
        // Stored only after the loop: if a report throws, the old time stays and a later launch
        // can take up the same exits again.
        PlayerPrefsUtil::SetString(kPrefLastTimestamp, std::to_string(exits.front().timestamp));
        PlayerPrefsUtil::Save();
    } catch (const std::exception& fault) {
        engine::LogWarning("[ExitInfo] check failed: {}", fault.what());
    }
}

}   // namespace game
