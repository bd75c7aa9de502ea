#include <benchmark/benchmark.h>

#include "../main/Game.h"
#include "economy/Calculator.h"
#include "engine/render/WorldDrawer.h"
#include "events/rules/EventRun.h"
#include "events/rules/LteServer.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) engine::loop().RunFrame(FRAME);
}

// The whole tree of the tea is bought, with fifty of every generator.
struct FullEvent : Game {
    FullEvent() {
        opensUnaskedPanels = false;
        LteServer::openedfromDebug = true;
        LteServer::ForceEvent("tea");
        LteServer::ForceReloadEventParams();
        Load();
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->origin != SimulationOrigin::Event || !item->IsSoldInTree()) continue;
            item->SetOwned(item->IsGenerator() ? 50 : 1);
            item->didShowCutscene = true;
        }
        SaveSystem::SaveGameAndWait();
        Load();
    }

    static void Load() {
        Preloader::bLoadComplete = false;
        engine::world().Load("EventGame");
        do RunFrames(1);
        while (!Preloader::IsSceneReady() || !Preloader::bLoadComplete);
        if (!EventRun::Playing()) throw std::runtime_error("The event didn't load");
    }
    static void Measure(benchmark::State& state) {
        RunFrames(240);
        for (auto _ : state) RunFrames(1);
    }
};

void TreeAndDashboard(benchmark::State& state, AbstractDashboard::PanelState tab) {
    FullEvent game;
    RunFrames(120);
    ui().hud->Dashboard->SetPanelState(tab);
    game.Measure(state);
}

void Garden(benchmark::State& state) {
    FullEvent game;
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    game.Measure(state);
    engine::WorldDrawer drawer;
    state.counters["calls"] = double(drawer.Collect(GameController::camHandler->cam()));
}

void Loading(benchmark::State& state) {
    FullEvent game;
    for (auto _ : state) game.Load();
}

using enum AbstractDashboard::PanelState;
BENCHMARK_CAPTURE(TreeAndDashboard, , Objectives)
    ->Name("events/frame with tree and missions")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(TreeAndDashboard, , AbstractDashboard::PanelState::Life)
    ->Name("events/frame with tree and store")
    ->Unit(benchmark::kMillisecond);
BENCHMARK(Garden)->Name("events/frame in the full garden")->Unit(benchmark::kMillisecond);
BENCHMARK(Loading)->Name("events/loading")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
