#include <benchmark/benchmark.h>

#include "../main/Game.h"
#include "stores/artifacts/DurireStore.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"

namespace game {

namespace {

// A whole frame of the game with everything owned; what the stores cost is the difference between the two.
void Frame(benchmark::State& state, bool areOpen) {
    Game game;
    game.ShowEverything();
    if (areOpen) {
        ui().hud->Dashboard->SetPanelState(AbstractDashboard::PanelState::Life);
        ui().ShowStorePopup(2);
        DurireStore::OpenLogitStore();
    }
    auto frame = [] {
        engine::clocks().SetTimeScale(1);   // stories that came with all the items would stop the game
        engine::loop().RunFrame(FRAME);
        ui().Canvas().Paint();
    };
    for (int i = 0; i < 600; ++i) frame();
    for (auto _ : state) frame();
}
BENCHMARK_CAPTURE(Frame, closed, false)->Name("stores/a frame, all closed")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, open, true)->Name("stores/a frame, all open")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
