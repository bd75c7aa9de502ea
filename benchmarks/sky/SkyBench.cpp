#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/lines/SkyLine.h"
#include "beyond/sky/rules/SpaceTime.h"
#include "core/GameController.h"

namespace game {

namespace {

// A garden in which every body is owned and ten days pass in a second.
struct Sky {
    explicit Sky(double distance) {
        SpaceTime::SetRawSpeed(10);
        Pass();
        garden.SetCamDistance(distance);
        Pass();
    }
    static void Pass() {
        for (int i = 0; i < 180; ++i) engine::loop().RunFrame(FRAME);
    }
    int LinesBuilt() const {
        int builds = 0;
        for (const SkyLine* line : garden.object().GetAllInChildren<SkyLine>()) builds += line->Builds();
        return builds;
    }

    Game game{"gallery sky"};
    GameViewBeyondGarden& garden = *GameViewBeyondGarden::instance;
};

void Solve(benchmark::State& state) {
    Sky sky(1500);
    for (auto _ : state) sky.garden.SolveGardenObjects();
}
BENCHMARK(Solve)->Name("sky/the solve of all bodies")->Unit(benchmark::kMicrosecond);

// All that the game does in a frame, but for drawing. What the garden costs is what it adds to the tree's.
void Frame(benchmark::State& state, double distance, GameViewID view) {
    Sky sky(distance);
    GameController::LoadView(view);
    Sky::Pass();
    int built = sky.LinesBuilt();
    for (auto _ : state) engine::loop().RunFrame(FRAME);
    state.counters["lines built"] = sky.LinesBuilt() - built;
}
BENCHMARK_CAPTURE(Frame, tree, 1500, GameViewID::TREE)->Name("sky/a frame in the tree")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, planets, 1500, GameViewID::SOLAR)
    ->Name("sky/a frame among the planets")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, belt, 45000, GameViewID::SOLAR)
    ->Name("sky/a frame over the Kuiper Belt")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, nebulae, 2.2e11, GameViewID::SOLAR)
    ->Name("sky/a frame among the nebulae")
    ->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
