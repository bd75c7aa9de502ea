/*
 * Times the automatic player in a whole run, and its buying loop in a single frame. The loop is
 * measured both on and off, so the difference between the two is what its buying costs.
 */
#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "core/Simulation.h"
#include "core/TuningSwitches.h"
#include "tuning/rules/autosim/AutoSimComplete.h"
#include "tuning/rules/live/Tuner.h"

namespace game {

namespace {

void WholeRun(benchmark::State& state) {
    for (auto _ : state) {
        // Made anew in each iteration, so no run continues the last one. Its making is part of the
        // time.
        Game game;
        engine::world().UnloadAll();
        Simulation::Start(SimulationOrigin::MainSimulation);
        AutoSimComplete run;
        run.Play();
        // A run that got stuck would otherwise report a time that means nothing.
        if (!run.HasReachedEnd()) return state.SkipWithError("the run didn't reach its end");
        state.counters["rounds"] = run.round;
        // Seconds to days: 172,800 become 2.
        state.counters["days"] = run.simTime / 86400;
    }
}

// Measures what the tuner's buying loop adds to a frame after two hours of play.
void FrameOfTheLoop(benchmark::State& state, bool isOn) {
    Game game;
    PlayAhead(120 * 60);
    Tuner& tuner = engine::world().Active().Add("tuner").Add<Tuner>();
    Tuner::ApplyAutoSimState(isOn);
    TuningSwitches::isFullAuto = false;   // full automation would reboot
    for (auto _ : state) {
        // The clock is moved by hand and the tuner called directly, which keeps the rest of the
        // game's frame out of the time.
        engine::clocks().PassFrame(FRAME);
        tuner.OnFrame();
    }
    // The switch is static and would stay on for later benchmarks.
    Tuner::ApplyAutoSimState(false);
}

BENCHMARK(WholeRun)->Name("autoplay/from a new save to the end")->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(FrameOfTheLoop, on, true)->Name("autoplay/frame of the buying loop")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfTheLoop, off, false)->Name("autoplay/the same while it is off")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
