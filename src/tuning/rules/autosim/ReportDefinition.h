#pragma once

namespace game {

// A purchase whose time a report notes.
struct Benchmark {
    std::string item_key;
    int item_count = 1;             // bought at once
    int track_until_prestige = 0;   // the last run in which it is noted; below 1 for all
    bool MetThisPrestige = false, MetEver = false;
};

struct ReportDefinition {
    static constexpr const char* REBOOT = "stat_ascend";   // every report has this one by itself

    std::vector<Benchmark> benchmarks;
    bool logFirstOnly = false;   // not again after a reboot

    // False if the item has a benchmark already.
    bool Add(Benchmark benchmark) {
        bool isNew = benchmark.item_key != REBOOT &&
                     std::ranges::count(benchmarks, benchmark.item_key, &Benchmark::item_key) == 0;
        if (isNew) benchmarks.push_back(std::move(benchmark));
        return isNew;
    }
    // All benchmarks by their items, with the one for reboots.
    std::map<std::string, Benchmark> ByItem() const {
        std::map<std::string, Benchmark> all{{REBOOT, {.item_key = REBOOT, .item_count = 0}}};
        for (const Benchmark& benchmark : benchmarks) all.emplace(benchmark.item_key, benchmark);
        return all;
    }
};

}   // namespace game
