/*
 * Times a poll of the achievements and a frame with their tab open. Both benchmarks enter a
 * simulation through the same steps: it is chosen, its items are registered, and then the
 * achievements are set up. Both clean the achievements up at the end, so that the next benchmark
 * doesn't inherit them.
 */
#include <benchmark/benchmark.h>

#include "achievements/rules/AchievementSystem.h"
#include "core/GameScene.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Template.h"
#include "engine/system/Loop.h"
#include "items/ItemRegistration.h"

using namespace engine;
using namespace game;

namespace {

void Enter(SimulationOrigin simulation) {
    GameScene::SetSimulation(simulation);
    RegisterItems(simulation);
    AchievementSystem::setup();
}

void Poll(benchmark::State& state) {
    Enter(SimulationOrigin::Beyond);
    for (auto _ : state) AchievementSystem::Status();
    AchievementSystem::CleanupForUnloadScene();
}
BENCHMARK(Poll)->Name("achievements/a poll of the Beyond's 584")->Unit(benchmark::kMicrosecond);

void OpenTab(benchmark::State& state) {
    FakeClocks clock;
    Enter(SimulationOrigin::MainSimulation);
    Canvas& canvas = AddCanvas(world().Create("bench"), "canvas");
    Template::Find("ui/dashboard/Achievements").Make(canvas.object());
    for (auto _ : state) {
        // The measured time covers the achievements' own step, the loop's frame and the painting
        // of the canvas.
        AchievementSystem::Step(1.0 / 60);
        loop().RunFrame(1.0 / 60);
        canvas.Paint();
    }
    // The tab's objects go first, while the achievements they show are still set up.
    world().UnloadAll();
    AchievementSystem::CleanupForUnloadScene();
}
BENCHMARK(OpenTab)->Name("achievements/a frame with the open tab")->Unit(benchmark::kMicrosecond);

}   // namespace
