/*
 * Times one fixed step of the boost rules while nothing falls due. The benchmark prepares the
 * static state that these rules share, calls their steps one after another, and takes back the
 * boost and the lasting parts at the end, so that they don't reach later benchmarks.
 */
#include <benchmark/benchmark.h>

#include "boosts/rules/Boost.h"
#include "boosts/rules/ChargeSchedule.h"
#include "boosts/rules/SpecialOfferManager.h"
#include "boosts/rules/Supercharge.h"
#include "core/GameScene.h"
#include "economy/BoostTime.h"
#include "economy/ShootingStarController.h"
#include "engine/base/Clocks.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"

using namespace engine;
using namespace game;

namespace {

// More than any one simulation has: a running boost, all three spawn clocks, and a shop with a flash offer.
void QuietStep(benchmark::State& state) {
    // The loop doesn't move this clock on. The steps that need time get it as their argument.
    FakeClocks clock;
    GameScene::SetSimulation(SimulationOrigin::Dinosaurs);
    RegisterItems(SimulationOrigin::Dinosaurs);
    // Possible only after the registration, which makes the item that is looked up here.
    ItemInfo::FindItem("stat_dino_rank").SetOwned(5);
    BoostTime::Current().Restart(240);
    Shop::current = std::make_shared<Shop>();
    SuperChargeDino::Start();
    ChargeSchedule charges;
    for (auto _ : state) {
        ADBoostButton::CalculateBoost();
        benchmark::DoNotOptimize(charges.Step(Clocks::FIXED_STEP));
        ShootingStarController::Step(Clocks::FIXED_STEP);
        SuperChargeDino::instance()->Step(Clocks::FIXED_STEP);
        SpecialOfferManager::GetInstance().Step();
    }
    BoostTime::Current().Restart(0);
    LastingBase::ResetAll();
}
BENCHMARK(QuietStep)->Name("boosts/a step in which nothing happens")->Unit(benchmark::kMicrosecond);

}   // namespace
