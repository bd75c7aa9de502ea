/*
 * Times filling the item registry with 2,000 rows and finding single items in it. Both benchmarks
 * use the same made-up rows and clean the registry first, because its static state would carry
 * over from one benchmark to the next.
 */
#include <benchmark/benchmark.h>

#include "items/ItemDefs.h"
#include "items/ItemInfo.h"

using namespace game;

namespace {

// As many items as a finished game has, made from those there are.
ItemRows TwoThousandRows() {
    ItemRows rows;
    for (int round = 0; rows.size() < 2000; ++round) {
        for (const ItemRows* table : {&ItemDefs::GetMainDefs(), &ItemDefs::GetMetaDefs(), &ItemDefs::GetBeyondAchievementDefs()}) {
            for (const ItemDefinition& item : *table) {
                // The round's number goes onto the id, so copies of one definition stay distinct:
                // "x" becomes "x0", then "x1". The size is checked here as well, since the outer
                // loop looks at it only between rounds.
                if (rows.size() < 2000) rows.emplace_back(item).type += std::to_string(round);
            }
        }
    }
    return rows;
}

void RebuildRegistry(benchmark::State& state) {
    ItemRows rows = TwoThousandRows();
    for (auto _ : state) {
        ItemInfo::Clean();
        for (const ItemDefinition& item : rows) ItemInfo::RegisterMe(item);
    }
}
BENCHMARK(RebuildRegistry)->Name("items/rebuild a registry of 2000")->Unit(benchmark::kMillisecond);

void FindItem(benchmark::State& state) {
    ItemRows rows = TwoThousandRows();
    ItemInfo::Clean();
    for (const ItemDefinition& item : rows) ItemInfo::RegisterMe(item);
    size_t i = 0;
    // 7 shares no factor with 2,000, so each row is visited before one repeats: 7, 14, up to 1995,
    // then 2, 9.
    for (auto _ : state) benchmark::DoNotOptimize(&ItemInfo::FindItem(rows[i = (i + 7) % rows.size()].type));
}
BENCHMARK(FindItem)->Name("items/find one by its id");

}   // namespace
