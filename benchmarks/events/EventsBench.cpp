/*
 * Measures a full event: frames with the tree and one of two dashboard tabs, frames in the garden,
 * and loading. Each benchmark makes its own FullEvent, brings it to the wanted view and only then
 * lets it measure; loading is instead timed here, on one game that loads repeatedly.
 */
#include "../support/FullEvent.h"
#include "engine/render/WorldDrawer.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"

namespace game {

namespace {

void TreeAndDashboard(benchmark::State& state, AbstractDashboard::PanelState tab) {
    FullEvent game;
    game.RunFrames(120);
    ui().hud->Dashboard->SetPanelState(tab);
    game.Measure(state);
}

void Garden(benchmark::State& state) {
    FullEvent game;
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    game.Measure(state);
    engine::WorldDrawer drawer;
    // Counted once after the measurement, so that collecting the draw calls adds nothing to the
    // frame time.
    state.counters["calls"] = double(drawer.Collect(GameController::camHandler->cam()));
}

void Loading(benchmark::State& state) {
    FullEvent game;
    for (auto _ : state) game.Load();
}

using enum AbstractDashboard::PanelState;
// The case name can stay empty because Name() replaces the whole name.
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
