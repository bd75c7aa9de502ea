#include <benchmark/benchmark.h>

#include "text/TextCache.h"

using namespace game;

// A number as a label shows it: built anew, and asked for again unchanged.
static void BuildReadableNumber(benchmark::State& state) {
    double value = 1.5e36;
    for (auto _ : state) benchmark::DoNotOptimize(MakeReadableNumber(value, {.compact = true}));
}
BENCHMARK(BuildReadableNumber)->Name("numbers/text/readable number");

static void AskForCachedText(benchmark::State& state) {
    ReadableCryCache cache;
    ReadableAmount amount{Cry(1.5e36, 2e7, 0, 0, 12, 0, 0, 0)};
    for (auto _ : state) benchmark::DoNotOptimize(cache.GetReadable(amount).data());
}
BENCHMARK(AskForCachedText)->Name("numbers/text/unchanged amount");
