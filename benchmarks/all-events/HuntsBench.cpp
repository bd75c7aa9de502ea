/*
 * Times a frame in the valley in April, with the hunt's eggs, and in July, without them.
 */
#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "hunts/hidden/HiddenThing.h"

namespace game {

namespace {

// "things" counts the eggs that are in the scene: out of season there are none.
void Valley(benchmark::State& state, unsigned month) {
    // The date is faked before the game is made, so the game already starts on the fifth of the
    // given month.
    engine::FakeClocks clock(engine::TimePoint::Date(2026, month, 5));
    Game game("lte_template");
    for (int i = 0; i < 600; ++i) {
        // The garden opens after 60 frames and has the other 540 to settle before the measuring
        // begins.
        if (i == 60) GameController::LoadView(GameViewID::GARDEN_DINOS);
        engine::loop().RunFrame(FRAME);
    }
    for (auto _ : state) engine::loop().RunFrame(FRAME);
    const engine::SceneObject& world = GameController::instance()->object();
    // Inactive things count too, so an egg that is hidden at the moment isn't missed.
    state.counters["things"] = double(world.GetAllInChildren<HiddenThing>(engine::Inactive::Include).size());
}

BENCHMARK_CAPTURE(Valley, , 4)->Name("all-events/frame in the valley with its eggs")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Valley, , 7)->Name("all-events/frame in the valley out of season")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
