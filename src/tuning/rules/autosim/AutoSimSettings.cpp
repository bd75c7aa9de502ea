/*
 * Turns the lines of the autoplay file into an AutoSimSettings. Read starts from the defaults of
 * the struct and looks up the key of each line; the type of the field found decides which
 * ReadValue overload takes the value. Loaded keeps one result for the whole program.
 */
#include "tuning/rules/autosim/AutoSimSettings.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

namespace {

void ReadValue(const DataNode& line, int& value) { value = line.Int(1); }
void ReadValue(const DataNode& line, double& value) { value = line.Number(1); }
// Any word but "yes" means false, "true" included.
void ReadValue(const DataNode& line, bool& value) { value = line.Word(1) == "yes"; }
void ReadValue(const DataNode& line, std::string& value) { value = line.Word(1); }

template <class Enum>
    requires std::is_enum_v<Enum>
void ReadValue(const DataNode& line, Enum& value) {
    // Without a valid member the field keeps what it had, at first its default.
    value = line.Member<Enum>(1).value_or(value);
}

void ReadValue(const DataNode& line, ReportDefinition& report) {
    report.logFirstOnly = line.Word(1) == "first";
    for (const DataNode& item : line.Children()) {
        // An item without a count gets 1. One that Add refuses is reported, and the reading goes
        // on.
        if (!report.Add({.item_key = item.Key(), .item_count = item.Int(1, 1), .track_until_prestige = item.Int(2)}))
            item.Report("the report has this item already");
    }
}

}   // namespace

const AutoSimSettings& AutoSimSettings::Loaded() {
    // The file is read at the first call only; later changes to it have no effect until the next
    // start.
    static const AutoSimSettings settings = Read(DataFile::Load(ContentFolder() / "economy/autoplay.txt"));
    return settings;
}

AutoSimSettings AutoSimSettings::Read(const DataFile& file) {
    AutoSimSettings settings;
    for (const DataNode& line : file) {
        auto is = [&](std::string_view key, auto& value) {
            if (line.Key() == key) ReadValue(line, value);
            return line.Key() == key;
        };
        // Each test also reads the value if the key fits, and || stops there. The line "rounds
        // 500" fails the tests before it, sets maxRounds to 500 and skips the rest.
        bool isKnown = is("persona", settings.persona) || is("purchases", settings.mode) ||
                       is("reboots", settings.rebootPersona) || is("boost", settings.boost) ||
                       is("taps", settings.tapsPerSecond) || is("seed", settings.seed) ||
                       is("start", settings.startAt) || is("end", settings.endAt) || is("rounds", settings.maxRounds) ||
                       is("height", settings.yAxisPriorityWeight) || is("wind_up", settings.windUpTime) ||
                       is("online", settings.maxOnlineTime) || is("offline", settings.offlineTime) ||
                       is("patience", settings.maxRoundsWithoutPurchase) ||
                       is("log_engine", settings.logRealityEnginePurchasesCsv) ||
                       is("monitor_port", settings.monitorPort) || is("report", settings.rd);
        if (!isKnown) line.Report("a run has no such value");
    }
    return settings;
}

}   // namespace game
