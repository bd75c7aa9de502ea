/*
 * Measures frames of a canvas filled with store rows: with nothing changing, with all prices
 * changing, with the whole list moving, and the picking of a point. Each benchmark builds its own
 * Store, which fills a scene in its constructor and unloads the world in its destructor, so the
 * next one starts without it. A frame here is one run of the engine's loop followed by painting
 * the canvas.
 */
#include <benchmark/benchmark.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Scene.h"
#include "engine/system/Loop.h"

using namespace engine;

namespace {

// A store with rows of a panel, an icon, a name, a price and a button each.
struct Store {
    // Must stay declared before the canvas, which is created in it: members are initialised in
    // this order.
    Scene& scene = world().Create("bench");
    Canvas& canvas = AddCanvas(scene, "canvas");
    std::vector<Label*> prices;

    explicit Store(int rows) {
        BuildScope building;
        SceneObject& list = AddRect(canvas, "list").object();
        list.Add<VerticalLayout>();
        for (int i = 0; i < rows; ++i) {
            // A row is five rectangles (row, icon, name, button, price), so 600 rows make 3000
            // elements.
            CanvasRect& row = AddRect(list, "row");
            row.object().Add<Image>();
            row.object().Add<LayoutElement>().SetPreferredHeight(2);
            AddRect(row, "icon").PlaceAt(LEFT, {8, 0}, {40, 40}).object().Add<Image>();
            AddRect(row, "name").PlaceAt(LEFT, {60, 0}, {200, 40}).object().Add<Label>().SetText("Eukaryotic Cell");
            CanvasRect& button = AddRect(row, "button").PlaceAt(RIGHT, {-8, 0}, {100, 40});
            button.object().Add<Image>();
            prices.push_back(&AddRect(button, "price").object().Add<Label>());
            prices.back()->SetText("8.90M");
        }
    }
    ~Store() { world().UnloadAll(); }

    void Frame() {
        loop().RunFrame(1.0 / 60);
        canvas.Paint();
    }
};

void UnchangedElements(benchmark::State& state) {
    Store store(600);
    store.Frame();
    for (auto _ : state) store.Frame();
}
BENCHMARK(UnchangedElements)->Name("drawing/3000 elements, nothing changes")->Unit(benchmark::kMicrosecond);

void ChangedLabels(benchmark::State& state) {
    Store store(500);
    int round = 0;
    for (auto _ : state) {
        ++round;
        // Every label gets a text unlike its last: label 3 goes from 3.07M to 3.08M, and from
        // 3.99M to 3.00M when the round reaches 100.
        for (size_t i = 0; i < store.prices.size(); ++i)
            store.prices[i]->SetText(fmt::format("{}.{:02}M", i, round % 100));
        store.Frame();
    }
}
BENCHMARK(ChangedLabels)->Name("drawing/500 labels change")->Unit(benchmark::kMicrosecond);

void ScrolledElements(benchmark::State& state) {
    Store store(600);
    // The list is what the constructor puts directly under the canvas, so moving it carries all
    // rows along.
    CanvasRect& list = *store.canvas.rect().Children().front();
    float y = 0;
    for (auto _ : state) {
        list.SetAnchoredPosition({0, ++y});
        store.Frame();
    }
}
BENCHMARK(ScrolledElements)->Name("drawing/3000 elements move")->Unit(benchmark::kMicrosecond);

void PickedElements(benchmark::State& state) {
    Store store(600);
    store.Frame();
    for (auto _ : state) benchmark::DoNotOptimize(store.canvas.Pick({5, 5}));
}
BENCHMARK(PickedElements)->Name("drawing/pick among 3000 elements")->Unit(benchmark::kMicrosecond);

}   // namespace
