#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "engine/base/Clocks.h"
#include "engine/motion/Tween.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"
#include "engine/system/Application.h"
#include "engine/system/Loop.h"
#include "engine/system/Preferences.h"
#include "game/GameControllerBase.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/rules/RealityReboot.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"
#include "tuning/rules/autosim/AutoSimComplete.h"

namespace game {

namespace {

// Measures the time from the loading of the scene until the tree stands.
void Start(benchmark::State& state) {
    for (auto _ : state) {
        auto game = std::make_unique<Game>();
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}

// Everything that happens in a frame, or in a fixed step, with the whole tree in sight.
void FrameWithAllTiles(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    for (auto _ : state) {
        engine::clocks().PassFrame(0);   // no fixed steps
        engine::world().RunFrame();
        engine::routines().RunFrame();
        engine::tweens().RunFrame();
        engine::world().RunAfterFrame();
    }
}
void FixedStepWithAllTiles(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    for (auto _ : state) engine::world().RunFixedStep();
}

// Measures the drawing of a picture after half an hour of play. Without a graphics card, the processor time is that of
// all threads together.
void Picture(benchmark::State& state, GameViewID view) {
    // Textures stay on the graphics card from one run to the next, and the window with them.
    static engine::Window* window = engine::Window::Open({.width = 1920, .height = 1080, .isHidden = true}).release();
    if (!window) return state.SkipWithError("no graphics");
    Game game;
    PlayAhead(30 * 60);
    for (int i = 0; i < 30; ++i) engine::loop().RunFrame(FRAME);
    GameController::instance()->LoadView(view);
    for (int i = 0; i < 240; ++i) engine::loop().RunFrame(FRAME);
    window->DrawFrame();   // shaders are made ready
    for (auto _ : state) {
        engine::clocks().PassFrame(FRAME);
        window->DrawFrame();
    }
}

// A frame with its fixed step, after two and a half hours of play.
void FrameInTheEngine(benchmark::State& state, AbstractDashboard::PanelState tab) {
    Game game;
    PlayAhead(150 * 60);
    AscensionUI::instance->OpenTab(tab);
    for (int i = 0; i < 240; ++i) engine::loop().RunFrame(FRAME);
    for (auto _ : state) engine::loop().RunFrame(FRAME);
}

void NewSuggestions(benchmark::State& state) {
    Game game;
    PlayAhead(150 * 60);
    for (auto _ : state) SemblenceSuggestion::Init();
}

void ResetWithItsSave(benchmark::State& state) {
    Game game;
    PlayAhead(150 * 60);
    for (auto _ : state) AssendReset::BigResetWithoutTransition();
}

BENCHMARK_CAPTURE(FrameInTheEngine, metabits, AbstractDashboard::PanelState::ZezMetabit)
    ->Name("reboot/frame, metabits open")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameInTheEngine, statistics, AbstractDashboard::PanelState::Stats)
    ->Name("reboot/frame, statistics open")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK(NewSuggestions)->Name("reboot/new suggestions")->Unit(benchmark::kMicrosecond);
BENCHMARK(ResetWithItsSave)->Name("reboot/reset with its save")->Unit(benchmark::kMillisecond)->Iterations(20);

BENCHMARK(Start)->Name("main/start")->Unit(benchmark::kMillisecond);
BENCHMARK(FrameWithAllTiles)->Name("main/frame, all tiles in sight")->Unit(benchmark::kMicrosecond);
BENCHMARK(FixedStepWithAllTiles)->Name("main/fixed step, all tiles in sight")->Unit(benchmark::kMicrosecond);

BENCHMARK_CAPTURE(Picture, tree, GameViewID::TREE)
    ->Name("main/picture of the tree, 1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(Picture, earth, GameViewID::EARTH)
    ->Name("main/picture of the earth, 1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

}   // namespace

}   // namespace game
