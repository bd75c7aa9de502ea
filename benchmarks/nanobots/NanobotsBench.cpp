#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "nanobots/bodies/AssistantBody.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/BuyPass.h"
#include "nanobots/rules/NanobotClock.h"
#include "tuning/rules/autosim/AutoSimComplete.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {
namespace {

enum Work { Resting, Tapping, Buying };

// A frame of the tree after an hour and a half, with 14 nanobots and all their upgrades. What they cost is the
// difference to the frame in which they rest.
void Frame(benchmark::State& state, Work work) {
    engine::LastingBase::ResetAll();
    opensUnaskedPanels = false;   // unasked panels would stop the game
    Game game;
    for (int i = 0; i < 30; ++i) engine::loop().RunFrame(FRAME);
    PlayAhead(90 * 60);
    for (const auto& [id, item] : ItemInfo::items())
        if (item->ContainsEffect(EffectMetaType::NANOBOT)) item->SetOwned(std::max(1.0, item->StackSize()));
    ItemInfo::FindItem("store_riduvi_one_time_21").SetOwned(2);
    GameController::LoadView(GameViewID::TREE);
    Calculator::GivePayment(Cry::MakeA(1e60) + Cry::MakeB(1e40));   // so that buyers find work
    boostTimer().ResetTimerToActive(false);
    AutomationManager::I->SetAllNanobotsBuying(work == Buying);
    if (work != Resting) boostTimer().Trigger();
    for (int i = 0; i < 120; ++i) engine::loop().RunFrame(FRAME);

    int purchases = 0, taps = TapIncome::TapCount;
    engine::ScopedConnection counting = BuyPass::OnBought.Connect([&](ItemInfo&) { ++purchases; });
    for (auto _ : state) {
        if (work != Resting) boostTimer().timer = boostTimer().boostTime;
        engine::loop().RunFrame(FRAME);
    }
    state.counters["bodies"] = double(GameController::CurrentView()->object().GetAllInChildren<AssistantBody>().size());
    state.counters["purchases"] = purchases;
    state.counters["taps"] = TapIncome::TapCount - taps;
}

BENCHMARK_CAPTURE(Frame, , Resting)->Name("nanobots/resting")->Unit(benchmark::kMillisecond)->Iterations(3000);
BENCHMARK_CAPTURE(Frame, , Tapping)->Name("nanobots/tapping")->Unit(benchmark::kMillisecond)->Iterations(3000);
BENCHMARK_CAPTURE(Frame, , Buying)->Name("nanobots/buying")->Unit(benchmark::kMillisecond)->Iterations(3000);

}   // namespace
}   // namespace game
