/*
 * Measures the item registry at a size of 2000: rebuilding it, finding an item by its id, and
 * asking generators for prices, incomes, locks and texts. The rows are made first and then loaded
 * into the global registry, which replaces whatever was there. Questions are asked of one item
 * after another, so that the time is not that of a single item in the cache.
 */
#include <benchmark/benchmark.h>

#include "core/GameScene.h"
#include "items/ItemDefs.h"
#include "items/ItemEffectText.h"

using namespace game;

namespace {

constexpr size_t COUNT = 2000;

// As many items as a finished game has, made from those of the main simulation.
ItemRows TwoThousandRows() {
    ItemRows rows;
    // The first round copies the rows as they are; later ones append their number, so that an id
    // "x" returns as "x1", then "x2". The table must not be empty, or the loop would never end.
    for (int round = 0; rows.size() < COUNT; ++round) {
        for (const ItemDefinition& item : LoadedItemRows("trees/main")) {
            if (rows.size() == COUNT) break;
            rows.push_back(item);
            if (round > 0) rows.back().type += std::to_string(round);
        }
    }
    return rows;
}

// The main simulation with all of them, ten of each owned.
std::vector<ItemInfo*> Load(const ItemRows& rows) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    // Clears the items of the previous load, whose ids are about to be registered again. Pointers
    // returned by an earlier call must not be used after this.
    ItemInfo::Clean();
    std::vector<ItemInfo*> items;
    for (const ItemDefinition& row : rows) {
        items.push_back(&ItemInfo::RegisterMe(row));
        items.back()->SetOwned(10);
    }
    return items;
}

void RebuildRegistry(benchmark::State& state) {
    ItemRows rows = TwoThousandRows();
    // The time includes clearing the 2000 items of the iteration before and setting the owned
    // counts.
    for (auto _ : state) Load(rows);
}
BENCHMARK(RebuildRegistry)->Name("items/rebuild a registry of 2000")->Unit(benchmark::kMillisecond);

void FindItem(benchmark::State& state) {
    ItemRows rows = TwoThousandRows();
    Load(rows);
    size_t i = 0;
    // Steps of 7 visit all 2000 rows before any repeats, as the two numbers share no factor: after
    // 1995 comes 2002 % 2000 = 2.
    for (auto _ : state) benchmark::DoNotOptimize(&ItemInfo::FindItem(rows[i = (i + 7) % rows.size()].type));
}
BENCHMARK(FindItem)->Name("items/find one by its id");

// Asks all generators in turn, again and again: nothing has changed since the time before.
void AskGenerators(benchmark::State& state, auto ask) {
    std::vector<ItemInfo*> items = Load(TwoThousandRows());
    // Drops only the pointers; the other items stay registered and the registry keeps its size.
    std::erase_if(items, [](const ItemInfo* item) { return item->category != CategoryType::UPGRADE; });
    // Asks everyone once before the timing, so that first answers, which may cost more, are not
    // measured.
    for (ItemInfo* item : items) benchmark::DoNotOptimize(ask(*item));
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(ask(*items[i = (i + 1) % items.size()]));
}
// The arrow calls Name() on the registered benchmark; it is not the return type of the lambda.
BENCHMARK_CAPTURE(AskGenerators, cost, [](auto& item) { return item.cost(); }) -> Name("items/price of the next one");
BENCHMARK_CAPTURE(AskGenerators, ten, [](auto& item) { return item.costOrder(10); })
    -> Name("items/price of the next ten");
BENCHMARK_CAPTURE(AskGenerators, income, [](auto& item) { return item.incomeRate(); })
    -> Name("items/income in one frame");
BENCHMARK_CAPTURE(AskGenerators, anew, [](auto& item) { return item.incomeMultiplier(); })
    -> Name("items/income multiplier");
BENCHMARK_CAPTURE(AskGenerators, locked, [](auto& item) { return item.locked(); }) -> Name("items/lock");
BENCHMARK_CAPTURE(AskGenerators, text, [](auto& item) { return GetEffectText(item, false, true); })
    -> Name("items/text");

}   // namespace
