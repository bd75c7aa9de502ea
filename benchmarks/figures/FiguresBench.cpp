// What figures cost: a crowd for the processor and for a driver that draws with it, a preview, and the meshing.

#include <benchmark/benchmark.h>

#include <atomic>
#include <thread>

#include "engine/canvas/Canvas.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/render/WorldDrawer.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Loop.h"
#include "figures/Mesher.h"
#include "figures/Recipes.h"
#include "presentation/figures/UIModelPreview.h"

using namespace engine;

namespace {

constexpr const char* LIVING[] = {
    "model/foxTree",      "model/fishTree",  "model/bird",      "model/insectTree",
    "model/elephantTree", "model/humenTree", "model/jellyTree", "model/dino/d_triceratops_tree"};

// Meshes the living figures in turn, on all cores, until there are so many kinds.
std::vector<std::shared_ptr<const FigureData>> MeshKinds(size_t count, bool keeps = true) {
    // All threads share these recipes, so the folder has to be added before the first of them
    // starts.
    figures::Recipes recipes;
    recipes.AddFolder(ContentFolder() / "figures");
    // Has its full size from the start: each thread writes only to the slot whose number it drew,
    // so the vector needs no lock and never moves its contents.
    std::vector<std::shared_ptr<const FigureData>> kinds(count);
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> threads;
    // hardware_concurrency() may return 0 when the number is unknown; one thread must still do the
    // work.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
        threads.emplace_back([&] {
            // The atomic increment hands out every index once, and a thread that finishes early
            // simply draws the next. Index 10 takes living figure 10 % 8 = 2, the bird.
            for (size_t at = next++; at < count; at = next++) {
                FigureData figure = MeshFigure(recipes.Resolve({recipes.Find(LIVING[at % std::size(LIVING)]), {}}));
                if (keeps) kinds[at] = std::make_shared<const FigureData>(std::move(figure));
            }
        });
    }
    // Destroying a jthread joins it. The result must not be returned while threads still write to
    // it.
    threads.clear();
    return kinds;
}

// A meadow in lamplight that fills the picture, with so many figures of 20 kinds walking on it.
Camera& BuildMeadow(int figures) {
    SceneObject& meadow = world().Create("meadow").Add("meadow");
    meadow.Add<MeshRenderer>([](MeshRenderer& ground) {
        ground.mesh = MakeCylinder(30, 30, 0);
        ground.materials = {Material::Find("painted")};
        ground.tint = Color::Hex(0x5f8a58);
    });
    Light& key = AddKeyLight(meadow, 0);
    // Wide enough for the crowd: 300 figures reach x = ±9.5 and z = ±7, so the farthest stands
    // about 11.8 from the centre.
    key.shadowCenter = Vector3(0);
    key.shadowReach = 16;
    // Meshed once for the whole process, however often a meadow is built.
    static const auto kinds = MeshKinds(20);
    for (int i = 0; i < figures; ++i) {
        // As 7 and 20 have no common factor, any 20 figures in a row show all 20 kinds: 0, 7, 14,
        // 1, 8 and so on.
        Figure& figure = *AddFigure(meadow, "figure", kinds[size_t(i * 7) % kinds.size()]).Get<Figure>();
        figure.FitInto(0.9f);
        figure.SetPace(1);
        figure.object().SetPosition({float(i % 20) - 9.5f, 0, float(i / 20) - 7});
        figure.object().SetRotation(Euler({0, float(i * 47), 0}));
    }
    // A sibling of the figures; ChooseCrowd reaches them through the parent of the camera's
    // object.
    SceneObject& eye = meadow.AddChild("eye");
    eye.SetPosition({0, 13, -17});
    eye.SetRotation(Euler({40, 0, 0}));
    return eye.Add<Camera>([](Camera& camera) {
        camera.fieldOfView = 40;
        camera.ownSurroundings = LamplightAir();
        camera.effects.bloom.strength = 0.5f;
    });
}

// Null where nothing can draw.
Window* HiddenWindow() {
    // Tried once and remembered, even if it fails. The window opened here is released from its
    // owner and stays until the process ends.
    static Window* window = Window::Current() ? Window::Current() : Window::Open({.isHidden = true}).release();
    return window;
}

// Callers must have checked that HiddenWindow() is not null.
void DrawFrame() {
    loop().RunFrame(1.0 / 60);
    HiddenWindow()->DrawFrame();
    // Waits until the driver has carried out all commands; otherwise the time would cover little
    // more than handing them over.
    glFinish();
}

void ChooseCrowd(benchmark::State& state) {
    Camera& camera = BuildMeadow(300);
    WorldDrawer drawer;
    for (auto step : state) {
        for (const auto& figure : camera.object().Parent()->Children()) {
            // Too small a step to see, yet it changes the position: near x = 9.5 neighbouring
            // floats lie about 9.5e-7 apart. The eye stays where it is.
            if (figure.get() != &camera.object()) figure->SetPosition(figure->Position() + Vector3(1e-6f, 0, 0));
        }
        state.counters["shadow calls"] = double(drawer.CollectShadows(camera));
        state.counters["calls"] = double(drawer.Collect(camera));
    }
    world().UnloadAll();
}
BENCHMARK(ChooseCrowd)->Name("figures/300 of 20 kinds, without drawing")->Unit(benchmark::kMillisecond);

void DrawCrowd(benchmark::State& state) {
    if (!HiddenWindow()) return state.SkipWithError("nothing can draw");
    BuildMeadow(int(state.range(0)));
    // The first picture bears the one-time costs, so it is drawn before the timing starts.
    DrawFrame();
    for (auto step : state) DrawFrame();
    world().UnloadAll();
}
// The run with 0 figures gives the cost of the bare meadow, to be subtracted from that with 300.
BENCHMARK(DrawCrowd)
    ->Name("figures/a picture at 1280x720 of")
    ->Arg(0)
    ->Arg(300)
    ->Iterations(15)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

void DrawPreview(benchmark::State& state) {
    if (!HiddenWindow()) return state.SkipWithError("nothing can draw");
    game::AddModelPreview(AddCanvas(world().Create("preview"), "panel").object(), {276, 200}, FindModel(LIVING[0]));
    DrawFrame();
    // Taken after the first picture, so the counter shows only targets made during the measured
    // frames. It stays 0 if they are all reused.
    size_t made = RenderTarget::MadeCount();
    for (auto step : state) DrawFrame();
    state.counters["targets made"] = double(RenderTarget::MadeCount() - made);
    world().UnloadAll();
}
BENCHMARK(DrawPreview)
    ->Name("figures/an open preview")
    ->Iterations(30)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

void Mesh300(benchmark::State& state) {
    for (auto step : state) MeshKinds(300, false);
}
// The main thread only waits while others mesh, so the processor time of the whole process is
// counted, beside the real time.
BENCHMARK(Mesh300)
    ->Name("figures/meshing 300")
    ->Iterations(1)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

}   // namespace
