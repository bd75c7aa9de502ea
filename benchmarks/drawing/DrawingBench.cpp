// What drawing costs the processor, with the window closed.

#include <benchmark/benchmark.h>

#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/render/WorldDrawer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

// A tree of 1,000 tiles and as many lines, while the camera moves.
static void DrawWorld(benchmark::State& state) {
    Scene& scene = world().Create("drawing");
    SceneObject& eye = scene.Add("eye");
    Camera& camera = eye.Add<Camera>();
    // Static, because the library may call this function several times to settle the number of
    // iterations, and the texture need be made only once.
    static const Texture texture(64, 64, PixelFormat::Gray);
    // The renderers get the address of this local, so the world has to be unloaded before the
    // function returns.
    Sprite sprite{.name = "tile", .texture = &texture, .uv = {{0, 0}, {1, 1}}, .size = {64, 64}};
    for (int i = 0; i < 1000; ++i) {
        // Forty tiles a row make 25 rows around the origin: tile 85 lands at x = 5 - 20 = -15 and
        // y = 2 - 12 = -10.
        Vector3 place{float(i % 40) - 20, float(i / 40) - 12, 0};
        SceneObject& tile = scene.Add("tile");
        tile.SetPosition(place);
        tile.Add<SpriteRenderer>([&](SpriteRenderer& renderer) {
            renderer.SetSprite(&sprite);
            // Orders 0, 1 and 2 take turns, so tiles side by side never share one.
            renderer.order = i % 3;
        });
        scene.Add("line").Add<LineRenderer>([&](LineRenderer& line) {
            line.order = -1;   // as in the game, all lines lie below the tiles
            line.SetPoints(
                {{.position = place}, {.position = place + Vector3(1, 0, 0)}, {.position = place + Vector3(1, 1, 0)}});
        });
    }
    WorldDrawer drawer;
    size_t calls = 0;
    float x = 0;
    for (auto step : state) {
        // The eye stands somewhere new in each step, so no step repeats the view of the one
        // before.
        eye.SetPosition({x += 0.001f, 0, -25});
        calls = drawer.Collect(camera);
    }
    state.counters["calls"] = double(calls);
    world().UnloadAll();
}
BENCHMARK(DrawWorld)->Name("drawing/1000 sprites and 1000 lines")->Unit(benchmark::kMillisecond);
