#include <benchmark/benchmark.h>

#include "../main/Game.h"
#include "automation/rules/AutomationManager.h"
#include "automation/rules/BoostTimerManager.h"
#include "tools/PlayAhead.h"

namespace game {
namespace {

enum Work { Resting, Tapping, Buying };

// A frame of the tree after an hour and a half, with 14 nanobots and all their upgrades. What they cost is the
// difference to the frame in which they rest.
void Frame(benchmark::State& state, Work work) {
    Game game;
    PlayAhead(90 * 60);
    for (const auto& [id, item] : ItemInfo::items())
        if (item->ContainsEffect(EffectMetaType::NANOBOT)) item->SetOwned(std::max(1.0, item->StackSize()));
    ItemInfo::FindItem("store_riduvi_one_time_21").SetOwned(2);
    GameController::LoadView(GameViewID::TREE);
    boostTimer().ResetTimerToActive(false);
    AutomationManager::I->SetAllNanobotsBuying(work == Buying);
    if (work != Resting) boostTimer().Trigger();
    for (int i = 0; i < 120; ++i) engine::loop().RunFrame(FRAME);

    for (auto _ : state) {
        if (work != Resting) boostTimer().timer = boostTimer().boostTime;
        engine::loop().RunFrame(FRAME);
    }
}

BENCHMARK_CAPTURE(Frame, , Resting)->Name("nanobots/resting")->Unit(benchmark::kMillisecond)->Iterations(3000);
BENCHMARK_CAPTURE(Frame, , Tapping)->Name("nanobots/tapping")->Unit(benchmark::kMillisecond)->Iterations(3000);
BENCHMARK_CAPTURE(Frame, , Buying)->Name("nanobots/buying")->Unit(benchmark::kMillisecond)->Iterations(3000);

}   // namespace
}   // namespace game
