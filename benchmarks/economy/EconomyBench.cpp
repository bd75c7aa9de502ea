/*
 * Measures the economy without a scene or a HUD: advancing its loop, refreshing statistics, and a
 * purchase followed by the incomes. MainSimulation sets up the global item registry and simulation
 * for as long as it lives, and its destructor clears them again, so two of them must not overlap.
 * The benchmarks start with everything in the simulation owned.
 */
#include <benchmark/benchmark.h>

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseAdvice.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Clocks.h"
#include "items/ItemRegistration.h"

using namespace game;

namespace {

// The main simulation as it begins, or with everything in it owned.
class MainSimulation {
public:
    explicit MainSimulation(double owned = 0) {
        Calculator::InvalidateGameplayCaches();
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        RegisterItems(SimulationOrigin::MainSimulation);
        if (owned == 0) return;
        // Items that can be owned many times get the full number, the others exactly one: with
        // 100, a repeatable item gets 100 and a single one 1. Items of other simulations are left
        // alone.
        for (auto& [id, item] : ItemInfo::items())
            if (item->origin == SimulationOrigin::MainSimulation) item->SetOwned(item->CanOwnMultiple() ? owned : 1);
    }
    ~MainSimulation() {
        ItemInfo::Clean();
        GameScene::InvalidateSimulation();
    }

    EconomyLoop& loop = EconomyLoop::instance();

private:
    engine::FakeClocks clock;
};

void FrameAndFixedStep(benchmark::State& state) {
    MainSimulation sim(100);
    for (auto _ : state) sim.loop.Advance(0.02);
}
BENCHMARK(FrameAndFixedStep)->Name("economy/a frame and a fixed step")->Unit(benchmark::kMicrosecond);

void RefreshStatistics(benchmark::State& state) {
    MainSimulation sim(100);
    for (auto _ : state) {
        // Without this, later iterations could be answered from what the first one worked out.
        upgradeStats().MarkStale();
        benchmark::DoNotOptimize(upgradeStats()[Stat::entropyMultiplier]);
    }
}
BENCHMARK(RefreshStatistics)->Name("economy/all upgrade statistics")->Unit(benchmark::kMicrosecond);

void BuyOne(benchmark::State& state) {
    MainSimulation sim(100);
    ItemInfo& cell = ItemInfo::FindItem("item_eukayoitc_cell");
    for (auto _ : state) {
        // Puts the count and the bank back before each purchase. Otherwise the count would climb
        // with every iteration, and each purchase would start from a different state than the
        // last.
        cell.SetOwned(100);
        Calculator::RestoreBank(Cry::MakeA(1e300));
        Calculator::BuyItem({.item = &cell, .inBackground = true});
        upgradeStats().MarkStale();
        benchmark::DoNotOptimize(Calculator::CalculateAddedIncome(1));
    }
}
BENCHMARK(BuyOne)->Name("economy/a purchase with all incomes after it")->Unit(benchmark::kMicrosecond);

}   // namespace
