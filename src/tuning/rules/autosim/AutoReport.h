#pragma once

#include "tuning/rules/autosim/ReportDefinition.h"
#include "tuning/rules/autosim/SimRound.h"

namespace game {

// The rounds of an automated run in which it reached a benchmark, and its reboots.
class AutoReport {
public:
    // With `logAll`, every item is a benchmark.
    explicit AutoReport(const ReportDefinition& def, bool logAll = false)
        : benchmarks(def.ByItem()), logFirstOnly(def.logFirstOnly), logAll(logAll) {}

    void OnBuy(const SimRound& round);
    void OnReset(int prestigeNum, const SimRound& round);

    // A row for each round: the name, the present time, and the round's own values.
    std::vector<std::vector<std::string>> PackageEvents(const std::string& playerName) const;
    bool Write(const std::filesystem::path& file, const std::string& playerName) const;

    std::vector<SimRound> rounds;
    std::string csv;   // a line for each reboot

private:
    std::map<std::string, Benchmark> benchmarks;
    bool logFirstOnly, logAll;
};

}   // namespace game
