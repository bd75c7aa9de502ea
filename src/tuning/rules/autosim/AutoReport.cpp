/*
 * Picks the rounds worth reporting out of a run and turns them into a table. OnBuy keeps a round
 * when its purchase meets a benchmark, OnReset keeps each reboot and makes benchmarks ready to be
 * met again, and Write puts out what both have gathered.
 */
#include "tuning/rules/autosim/AutoReport.h"

#include "core/CsvWriter.h"
#include "core/TimeStamp.h"

namespace game {

void AutoReport::OnBuy(const SimRound& round) {
    if (!round.Purchase) return;
    const auto& [item, count] = *round.Purchase;
    if (logAll) benchmarks.emplace(item, Benchmark{.item_key = item});
    auto found = benchmarks.find(item);
    if (found == benchmarks.end()) return;
    Benchmark& benchmark = found->second;
    // A benchmark counts once between two reboots, or once in the whole run with logFirstOnly. The
    // count is that of this purchase.
    if (benchmark.MetThisPrestige || count < benchmark.item_count || (logFirstOnly && benchmark.MetEver)) return;
    rounds.push_back(round);
    benchmark.MetThisPrestige = benchmark.MetEver = true;
}

void AutoReport::OnReset(int prestigeNum, const SimRound& round) {
    csv += CsvWriter().Row(round.RoundNum, round.TotalTime, ReportDefinition::REBOOT, prestigeNum).Text();
    rounds.push_back(round);
    for (auto& [item, benchmark] : benchmarks) {
        // Below 1 there is no limit. With 3, the reboots numbered up to 3 clear the mark; from the
        // fourth on it stays.
        if (benchmark.track_until_prestige < 1 || benchmark.track_until_prestige >= prestigeNum)
            benchmark.MetThisPrestige = false;
    }
}

std::vector<std::vector<std::string>> AutoReport::PackageEvents(const std::string& playerName) const {
    std::string now = WriteIsoTime(engine::clocks().Local());
    std::vector<std::vector<std::string>> rows;
    for (const SimRound& round : rounds) {
        std::vector<std::string>& row = rows.emplace_back(round.ToArray());
        row.insert(row.begin(), {playerName, now});
    }
    return rows;
}

bool AutoReport::Write(const std::filesystem::path& file, const std::string& playerName) const {
    std::vector<std::string> headers = SimRound::Headers();
    headers.insert(headers.begin(), {"Player", "Date"});
    CsvWriter table;
    table.RowOf(headers);
    for (const auto& row : PackageEvents(playerName)) table.RowOf(row);
    return table.Write(file);
}

}   // namespace game
