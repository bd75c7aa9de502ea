#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "tutorial/main/FirstRunTutorials.h"
#include "tutorial/steps/Tutorial_Manager.h"

namespace game {
namespace {

enum Stage { Waiting, Running, Done };

// What the fourteen tutorials of the main scene and their hints do in one frame.
void Frame(benchmark::State& state, Stage stage) {
    engine::LastingBase::ResetAll();
    Game game("main", true);
    while (!Tutorial_Manager::instance) engine::loop().RunFrame(FRAME);   // the manager comes with the first frame
    GameController::LoadView(GameViewID::TREE);
    Tutorial_Manager& manager = *Tutorial_Manager::instance;
    manager.Init();
    if (stage == Running) {
        ItemInfo::FindItem("item_earth").SetOwned(1);
        manager.Find<Main_Tutorial_Soup>()->StartTutorial(1);
    }
    if (stage == Done) {
        for (const auto& tutorial : manager.tutorialList) tutorial->script.start.SetFlag();
        ItemInfo::FindItem("a_entrobit_compiler").SetOwned(1);
    }
    for (int i = 0; i < 120; ++i) engine::loop().RunFrame(FRAME);

    std::vector<Tutorial*> watching = manager.object().GetAllInChildren<Tutorial>();
    std::erase_if(watching, [](const Tutorial* tutorial) { return !tutorial->IsActive(); });
    std::vector<TutorialHint*> hints = TutorialHint::AllSeen();
    for (auto _ : state) {
        for (Tutorial* tutorial : watching) tutorial->OnFrame();
        for (TutorialHint* hint : hints) hint->OnAfterFrame();
    }
    state.counters["watching"] = double(watching.size());
    state.counters["hints"] = double(hints.size());
}

BENCHMARK_CAPTURE(Frame, , Waiting)->Name("tutorials/waiting")->Unit(benchmark::kMicrosecond)->Iterations(50'000);
BENCHMARK_CAPTURE(Frame, , Running)->Name("tutorials/running")->Unit(benchmark::kMicrosecond)->Iterations(50'000);
BENCHMARK_CAPTURE(Frame, , Done)->Name("tutorials/done")->Unit(benchmark::kMicrosecond)->Iterations(50'000);

}   // namespace
}   // namespace game
