/*
 * Times frames of the dinosaurs' simulation at its last rank, with the tree beside the store and
 * in the garden. FullValley brings the game to that state, and Measure lets the chosen view settle
 * before it times single frames. The garden's benchmark afterwards counts what its picture takes
 * to draw, outside the measured time.
 */
#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "economy/Calculator.h"
#include "engine/render/WorldDrawer.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/Resets.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) engine::loop().RunFrame(FRAME);
}

// The last rank, with a hundred of every animal and all bars running by themselves.
struct FullValley : Game {
    FullValley() {
        // Cleared before the scene loads, so that no panel opens unasked in the measured frames.
        opensUnaskedPanels = false;
        engine::world().Load("lte_template");
        RunFrames(120);
        while (ItemInfo::GetCurrentRank() < 50) RankResets::ResetSystemForRank();
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->nodeType == NodeType::MANAGER) item->SetOwned(1);
        }
        for (ItemInfo* bar : Bars::All()) bar->SetOwned(100);
        // The rates are cached once all amounts are set and before the bars start, so no bar is
        // set running on rates from before.
        Calculator::SetRateCache();
        for (ItemInfo* bar : Bars::All()) bar->running = true;
        RunFrames(120);
    }

    static void Measure(benchmark::State& state) {
        RunFrames(240);
        for (auto _ : state) RunFrames(1);
        // A number below that of all bars would mean that some had stopped, and that the time
        // isn't that of a full valley.
        state.counters["running"] = double(std::ranges::count_if(Bars::All(), &ItemInfo::running));
    }
};

void TreeAndStore(benchmark::State& state) {
    FullValley game;
    ui().hud->SetState(HudState::Split);
    game.Measure(state);
}

void Garden(benchmark::State& state) {
    FullValley game;
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    game.Measure(state);
    engine::WorldDrawer drawer;
    const engine::Camera& camera = GameController::camHandler->cam();
    // The shadows are collected first and their triangles read before the second pass, as the
    // drawer is used again for the picture itself. Both results are the sums of the two passes:
    // 300 calls for shadows and 500 for the picture would give 800.
    size_t calls = drawer.CollectShadows(camera), triangles = drawer.CollectedTriangles();
    state.counters["calls"] = double(calls + drawer.Collect(camera));
    state.counters["triangles"] = double(triangles + drawer.CollectedTriangles());
}

BENCHMARK(TreeAndStore)->Name("dinosaurs/frame with tree and store")->Unit(benchmark::kMillisecond);
BENCHMARK(Garden)->Name("dinosaurs/frame in the full garden")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
