#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "missions/tab/PrimaryMissionTab.h"
#include "tuning/rules/autosim/AutoSimComplete.h"
#include "ui/UIManager.h"

namespace game {

namespace {

// A game in the third run, with a chapter of twelve missions on each of two tracks.
struct GameWithMissions : Game {
    GameWithMissions() {
        PlayAhead(58 * 60);
        for (int i = 0; i < 30; ++i) engine::loop().RunFrame(FRAME);
    }
};

void Tap(benchmark::State& state) {
    GameWithMissions game;
    for (auto _ : state) PrimaryMissionInteractionProgress::CreditTapValue(CurrencyType::IDEA, Cry::MakeB(1e-9));
}

// What the missions do when they hear of a purchase.
void Purchase(benchmark::State& state) {
    GameWithMissions game;
    for (auto _ : state) primaryMissions()->CheckMissionProgress();
}

// Every 25th looks at the banks and statistics, and the tab looks at the missions then.
void StepWithTheTabOpen(benchmark::State& state) {
    GameWithMissions game;
    PrimaryMissionTab::OpenAt(MissionsV2::TreeType::ZEZ);
    for (int i = 0; i < 60; ++i) engine::loop().RunFrame(FRAME);
    PrimaryMissionTab& tab = *ui().Find<PrimaryMissionTab>();
    for (auto _ : state) {
        MissionController::GetMissionController()->Step(engine::Clocks::FIXED_STEP);
        benchmark::DoNotOptimize(tab.GetCount());
        tab.OnFrame();
    }
}

BENCHMARK(Tap)->Name("missions/tap")->Unit(benchmark::kMicrosecond);
BENCHMARK(Purchase)->Name("missions/purchase")->Unit(benchmark::kMicrosecond);
BENCHMARK(StepWithTheTabOpen)->Name("missions/step with the tab open")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
