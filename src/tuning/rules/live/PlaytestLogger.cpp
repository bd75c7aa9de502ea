/*
 * Holds one playtest report at a time and builds rows from the present state of the game. Instance
 * fills in the name and the first report when none exists. OnSceneLoaded replaces the report when
 * event mode has changed since the last BeginReport, which drops the rows of the old one.
 */
#include "tuning/rules/live/PlaytestLogger.h"

#include <cstdlib>

#include "core/Constants.h"
#include "core/CsvWriter.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "level/rules/PlayerLevel.h"
#include "tuning/rules/autosim/AutoSimSettings.h"

namespace game {

PlaytestReport::PlaytestReport(const ReportDefinition& def) : benchmarks(def.ByItem()) {
    if (const char* user = std::getenv("USER")) name = user;
    for (const Benchmark& benchmark : def.benchmarks) {
        int last = benchmark.track_until_prestige;
        // With a limit of 3, the benchmark counts as met from the fourth prestige on. A negative
        // limit never does.
        benchmarks[benchmark.item_key].MetThisPrestige = last >= 0 && last < Calculator::GetMainSimPrestigeCount();
    }
}

PlaytestLogger& PlaytestLogger::Instance() {
    static engine::Lasting<PlaytestLogger> logger;
    if (logger->report) return logger;
    std::string name = PlayerPrefsUtil::GetString("playtest-name");
    logger->savedName = name = name.empty() ? "Unknown" : name;
    // In an event the last underscore and what follows are cut off: "tester_2" reports as
    // "tester". A name without one stays whole, since rfind then returns npos. savedName keeps the
    // full form.
    logger->BeginReport(IsEventMode() ? name.substr(0, name.rfind('_')) : name);
    return logger;
}

bool PlaytestLogger::IsEventMode() { return GameScene::IsEventScene(); }
const std::string& PlaytestLogger::GetUploadSheetId() { return Setting("playtest_sheet"); }

// Events have no benchmarks.
void PlaytestLogger::BeginReport(std::string name) {
    lastEventMode = IsEventMode();
    report.emplace(lastEventMode ? ReportDefinition() : AutoSimSettings::Loaded().rd).name = std::move(name);
}

void PlaytestLogger::OnSceneLoaded() {
    if (IsEventMode() != lastEventMode) BeginReport(savedName);
}

void PlaytestLogger::OnSaveName(const std::string&) {
    for (std::vector<std::string>& row : report->events)
        if (!row.empty()) row.front() = savedName;
}

std::vector<std::string> PlaytestLogger::CreateArray() {
    double played = TimeManager::instance().totalTimePlayed.Seconds();
    if (IsEventMode()) return CsvWriter::Cells(played, *Constants::BOOST_PRODUCTION);
    // Building a row moves the mark, so a second call at once gives 0 here. Event rows return
    // earlier and leave it untouched.
    double since = played - std::exchange(lastPurchase, played);
    Cry income = Calculator::IncomePerSecond(), bank = Calculator::bank();
    return CsvWriter::Cells(Calculator::GetMainSimPrestigeCount(), PlayerLevel::currentLevel(), played, since, income.a,
                            income.b, bank.a, bank.b, bank.c, bank.e, bank.g);
}

}   // namespace game
