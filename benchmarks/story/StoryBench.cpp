#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "chamber/breach/FutureBreachSequence.h"
#include "chamber/breach/FutureRock.h"
#include "chamber/crash/FirstCrash.h"
#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/FutureBreach.h"
#include "engine/base/Clocks.h"
#include "engine/canvas/Pointers.h"
#include "items/ItemLiterals.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"
#include "story/rules/DataLog.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;
using namespace game;

namespace {

void Pass(double seconds) {
    for (double passed = 0; passed < seconds; passed += FRAME) loop().RunFrame(FRAME);
}

void GoToTheEndOfTheTree(bool isRepaired) {
    opensUnaskedPanels = false;
    GameController::CenterMapOnItem(&*"item_the_future"_item, false);
    for (const char* id : {"a_ascension", "tech_emergent_technoligy", "tech_machine_learning"})
        ItemInfo::FindItem(id).SetOwned(1);
    if (isRepaired) FutureBreach::CompleteFutureBreachPt1();
    Pass(3);
}

// Runs frames while `goesOn` returns true, and reports the processor time of the longest frame in which nothing was
// loaded. Frames that write a save are reported apart: they cost the same in any scene. What `goesOn` does counts for
// the next frame.
void MeasureFrames(benchmark::State& state, const std::function<bool()>& goesOn) {
    auto now = [] { return double(std::clock()) * 1000 / CLOCKS_PER_SEC; };
    double longest = 0, longestWithSave = 0;
    for (int sinceLoading = 0;; ++sinceLoading) {
        GameViewID view = GameController::currentViewID;
        auto saveNumber = SaveSystem::save().SaveNumber();
        double start = now();
        if (!goesOn()) break;
        loop().RunFrame(FRAME);
        if (view != GameController::currentViewID || !Preloader::bLoadComplete) sinceLoading = 0;
        double& record = saveNumber == SaveSystem::save().SaveNumber() ? longest : longestWithSave;
        if (sinceLoading > 2) record = std::max(record, now() - start);
    }
    state.counters["longest frame, ms"] = longest;
    state.counters["with a save, ms"] = longestWithSave;
}

// What the rock, the ghosts and the experiment do in a frame with a fixed step, and one refresh of the log's footer.
void AtRest(benchmark::State& state) {
    FakeClocks clock;
    Game game;
    GoToTheEndOfTheTree(true);
    FutureRock& rock = *FutureRock::Instance();
    std::vector<ShowGate*> gates = rock.object().Parent()->GetAllInChildren<ShowGate>();
    std::erase_if(gates, [](ShowGate* gate) {
        return gate->target->name != "experiment" && gate->target->name != "future ghost";
    });
    for (auto _ : state) {
        rock.OnFixedStep();
        rock.breachSequence->OnFrame();
        for (const auto& cell : rock.breachSequence->figure.cells) cell->OnFrame();
        for (ShowGate* gate : gates) gate->OnFixedStep();
        benchmark::DoNotOptimize(DataLog::StatusTerm());
    }
}
BENCHMARK(AtRest)->Name("story/rock, experiment and footer at rest")->Unit(benchmark::kMicrosecond);

void Breach(benchmark::State& state) {
    FakeClocks clock;
    Game game;
    GoToTheEndOfTheTree(true);
    int frame = 0;
    for (auto _ : state) {
        MeasureFrames(state, [&] {
            if (++frame % 8 == 0) FutureRock::Instance()->TryAdvanceBreach();
            return !FutureBreach::IsFutureBreachPt2Finished();
        });
    }
}
BENCHMARK(Breach)->Name("story/a hundred taps and the ending")->Iterations(1)->Unit(benchmark::kMillisecond);

void Crash(benchmark::State& state) {
    FakeClocks clock;
    Game game;
    GoToTheEndOfTheTree(false);
    FirstCrashRunner::StartFirstCrash(false);
    Pass(1);
    for (auto _ : state) MeasureFrames(state, [] { return !FirstCrashRunner::Running()->chamberCamera; });
    while (FirstCrashRunner::IsFirstCrashRunning()) Pass(FRAME);
}
BENCHMARK(Crash)->Name("story/the first crash")->Iterations(1)->Unit(benchmark::kMillisecond);

void Repair(benchmark::State& state) {
    FakeClocks clock;
    Game game;
    GoToTheEndOfTheTree(false);
    FirstCrashRunner::StartFirstCrash(false);
    while (FirstCrashRunner::IsFirstCrashRunning()) Pass(FRAME);
    Press("Recover");
    for (auto _ : state) {
        MeasureFrames(state, [] {
            UIBasePanel::CloseAllPanels();
            return bool(ChamberGlitches::cutsceneInProgress);
        });
    }
}
BENCHMARK(Repair)->Name("story/the repair")->Iterations(1)->Unit(benchmark::kMillisecond);

}   // namespace
