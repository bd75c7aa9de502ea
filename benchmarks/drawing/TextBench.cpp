#include <benchmark/benchmark.h>

#include "engine/render/Shape.h"
#include "engine/text/TextLayout.h"

using namespace engine;

namespace {

// Amounts that count up, as on the tiles of a tree.
void ChangedLabels(benchmark::State& state) {
    std::vector<TextLayout> labels(500);
    for (TextLayout& label : labels) {
        label.SetStyle({.size = 14, .bold = true, .align = TextAlign::Center});
        label.SetBox({{0, 0}, {120, 20}});
    }
    int number = 0;
    for (auto frame : state) {
        for (TextLayout& label : labels) {
            label.SetText(fmt::format("{}.{:02} M / s", number / 100 % 1000, number % 100));
            ++number;
            benchmark::DoNotOptimize(label.Shapes().data());
        }
    }
}
BENCHMARK(ChangedLabels)->Name("drawing/500 labels changed")->Unit(benchmark::kMicrosecond);

void UnchangedLabels(benchmark::State& state) {
    std::vector<TextLayout> labels(500);
    for (auto frame : state) {
        for (TextLayout& label : labels) {
            label.SetText("12.48 M / s");
            benchmark::DoNotOptimize(label.Shapes().data());
        }
    }
}
BENCHMARK(UnchangedLabels)->Name("drawing/500 labels unchanged")->Unit(benchmark::kMicrosecond);

void Paragraphs(benchmark::State& state, const char* text) {
    TextLayout label;
    label.SetBox({{0, 0}, {300, 200}});
    std::string other = std::string(text) + " ";
    bool odd = false;
    for (auto frame : state) {
        label.SetText(odd ? text : other);
        odd = !odd;
        benchmark::DoNotOptimize(label.Shapes().data());
    }
}
BENCHMARK_CAPTURE(
    Paragraphs, english,
    "Two billion years ago one cell swallowed another and, instead of digesting it, <b>moved in</b> with it. Every "
    "plant, every animal and <color=yellow>you</color> are what came of that.")
    ->Name("drawing/paragraph in English")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Paragraphs, arabic,
                  "قبل ملياري سنة ابتلعت خلية خلية أخرى، وبدلاً من هضمها عاشت معها. كل نبات وكل حيوان وأنت نتيجة لذلك.")
    ->Name("drawing/paragraph in Arabic")
    ->Unit(benchmark::kMicrosecond);

}   // namespace
