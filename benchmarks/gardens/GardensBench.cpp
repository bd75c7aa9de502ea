// What the gardens cost when they are full: a frame, what is drawn in it, and the way into the scene.

#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "engine/base/EnumNames.h"
#include "engine/render/Mesh.h"
#include "engine/render/WorldDrawer.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/loading/GardenLoader.h"

using namespace engine;
using namespace game;

namespace {

using enum GameViewID;

void OwnEverything() {
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->IsSoldInTree() && item->origin == SimulationOrigin::MainSimulation)
            item->SetOwned(item->IsGenerator() ? 100 : 1);
    }
}

GardenLoader& Loader() { return *GameController::instance()->Get<GardenLoader>(); }

void Pass(int frames) {
    for (; frames > 0; --frames) loop().RunFrame(FRAME);
}

// The whole frame, economy and HUD included. The row of the Earth tells what a frame costs while all gardens are
// hidden.
void FullGarden(benchmark::State& state) {
    auto id = GameViewID(state.range(0));
    Game game;
    OwnEverything();
    GameStateManager::TriggerGSMRefresh();
    Loader().InitiateGardenLoad();
    Pass(300);
    GameController::LoadView(id);
    Pass(120);
    for (auto step : state) Pass(1);

    WorldDrawer drawer;
    const Camera& camera = GameController::camHandler->cam();
    size_t calls = drawer.CollectShadows(camera), triangles = drawer.CollectedTriangles();
    calls += drawer.Collect(camera);
    state.counters["calls"] = double(calls);
    state.counters["triangles"] = double(triangles + drawer.CollectedTriangles());
    state.SetLabel(std::string(NameOf(id)));
}
BENCHMARK(FullGarden)
    ->Name("gardens/a frame without drawing")
    ->ArgsProduct({{int(GARDEN_MICRO), int(GARDEN_OCEAN), int(GARDEN_LAND), int(GARDEN_MAN), int(GARDEN_ATOMIC),
                    int(GARDEN_MOON), int(GARDEN_MARS), int(EARTH)}})
    ->Iterations(600)
    ->Unit(benchmark::kMillisecond);

// Gardens that wait for a key are built and filled while the player looks at the tree.
void Arrival(benchmark::State& state) {
    auto processorTime = [] {   // of the main thread: others read the figures meanwhile
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    for (auto step : state) {
        Game game;
        Pass(120);
        OwnEverything();
        while (Loader().IsBusy()) Pass(1);
        Pass(120);
        Loader().InitiateGardenLoad();
        double longest = 0, frames = 0;
        for (; Loader().IsBusy(); ++frames) {
            double start = processorTime();
            Pass(1);
            longest = std::max(longest, processorTime() - start);
        }
        state.counters["longest frame, ms"] = longest;
        state.counters["frames"] = frames;
    }
}
BENCHMARK(Arrival)->Name("gardens/building and filling")->Iterations(1)->Unit(benchmark::kMillisecond);

}   // namespace
