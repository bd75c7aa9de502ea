/*
 * Measures what the engine's loop spends on many small things at once: components with a frame
 * hook, tweens and waiting routines. Each benchmark creates as many as its argument says and
 * leaves the timing and the clearing up to RunFrames.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Clocks.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/system/Loop.h"

using namespace engine;

namespace {

struct Counter : Component {
    int frames = 0;
    void OnFrame() override { ++frames; }
};

Routine Wait() {
    // At 60 frames a second a routine sleeps through about 60,000 frames before it wakes, so
    // nearly all frames measure waiting alone.
    for (;;) co_await 1000_s;
}

void RunFrames(benchmark::State& state) {
    for (auto frame : state) loop().RunFrame(1.0 / 60);
    // Routines and worlds are global and would burden the next benchmark. The last frame, with no
    // time passing, lets the loop run once over what has been stopped and unloaded.
    StopAllRoutines();
    world().UnloadAll();
    loop().RunFrame(0);
}

void Components(benchmark::State& state) {
    Scene& scene = world().Create("bench");
    for (int i = 0; i < state.range(0); ++i) scene.Add("object").Add<Counter>();
    RunFrames(state);
}
BENCHMARK(Components)->Name("engine/components with a frame hook")->Arg(3000)->Unit(benchmark::kMicrosecond);

void Tweens(benchmark::State& state) {
    Scene& scene = world().Create("bench");
    // A plain move of one second would be over after 60 frames; going back and forth keeps the
    // tweens running.
    for (int i = 0; i < state.range(0); ++i) MoveTo(scene.Add("object"), {1, 2, 3}, 1_s).PingPong().Ease(InOutSine);
    RunFrames(state);
}
BENCHMARK(Tweens)->Name("engine/running tweens")->Arg(10000)->Unit(benchmark::kMicrosecond);

void Routines(benchmark::State& state) {
    for (int i = 0; i < state.range(0); ++i) StartRoutine(Wait());
    RunFrames(state);
}
BENCHMARK(Routines)->Name("engine/waiting routines")->Arg(5000)->Unit(benchmark::kMicrosecond);

}   // namespace
