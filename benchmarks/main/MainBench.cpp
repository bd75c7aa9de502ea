#include <benchmark/benchmark.h>
#include <unistd.h>

#include "core/Room.h"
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
#include "presentation/CameraHandler.h"
#include "tools/PlayAhead.h"
#include "tree/views/GameView.h"

namespace game {

namespace {

constexpr double FRAME = 1.0 / 60;

// The main simulation without a window, on a data folder of its own.
class Game {
public:
    Game() {
        engine::application().dataFolder = folder;
        std::filesystem::create_directories(folder);
        engine::preferences().SetInt("FirstRun", 1);
        Rooms::Open();
        Preloader::bLoadComplete = false;
        engine::world().Load("main");
        while (!Preloader::IsSceneReady() || !Preloader::bLoadComplete) engine::loop().RunFrame(FRAME);
    }
    ~Game() {
        engine::world().UnloadAll();
        Rooms::Close();
        std::filesystem::remove_all(folder);
    }

    // The whole tree is in sight, and all of it grows.
    void ShowEverything() {
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->category != CategoryType::STAT && !item->IsErrorItem())
                item->SetOwned(item->IsGenerator() ? 30 : 1);
        }
        engine::loop().RunFrame(FRAME);
        GameControllerBase& controller = *GameController::instance();
        controller.LoadView(GameViewID::TREE);
        GameView& tree = *controller.GetView(GameViewID::TREE);
        GameController::camHandler->PlaceAt({155, 50, 0});
        tree.SetFovLimits(10, 120);
        GameController::camHandler->SetZoom(115);
        for (int i = 0; i < 120; ++i) engine::loop().RunFrame(FRAME);
    }

private:
    std::filesystem::path folder =
        fmt::format("{}/deep-time-bench-{}", std::filesystem::temp_directory_path().string(), getpid());
};

// From the loading of the scene until the tree stands.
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

// What the graphics card, or whatever stands in for it, needs for a picture after half an hour of play: the processor
// time is that of all threads together.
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
