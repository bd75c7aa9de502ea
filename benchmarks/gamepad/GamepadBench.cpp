#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "engine/input/Input.h"
#include "input/GamepadDriver.h"

using namespace engine;
using namespace Tarn::Quill::Gamepad;

namespace game {

namespace {

// The driver's share of a frame in which a controller was used last and does nothing.
void IdleFrame(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    input().CountController(1);
    input().Add({.kind = InputEvent::ButtonDown, .button = ControllerButton::Guide});
    loop().RunFrame(FRAME);
    input().BeginFrame();
    for (int frame = 0; frame < 60; ++frame) loop().RunFrame(FRAME);
    for (auto _ : state) {
        clocks().PassFrame(FRAME);
        GamepadNavExperiment::GetSingleton()->OnFrame();
    }
    input().CountController(-1);
    input().ReleaseAll();
    input().BeginFrame();
}
BENCHMARK(IdleFrame)->Name("gamepad/an idle frame")->Unit(benchmark::kMicrosecond);

// Nothing of the graph is kept: this is all that a tree ever costs.
void Move(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    for (auto _ : state) {
        auto [items, graph] = TreeNavModule::IndexOf(*GameController::CurrentView());
        benchmark::DoNotOptimize(graph.Choose(int(items.size() / 2), {1, 0}));
        state.counters["nodes"] = double(items.size());
    }
}
BENCHMARK(Move)->Name("gamepad/the main tree's graph, and a move in it")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
