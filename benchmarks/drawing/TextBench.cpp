/*
 * Measures laying out a paragraph again and again, in English and in Arabic, and filling an empty
 * glyph atlas with 100 characters. The paragraph benchmarks share one function and differ only in
 * the text they pass to it.
 */
#include <benchmark/benchmark.h>

#include "engine/render/Shape.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"

using namespace engine;

namespace {

void Paragraphs(benchmark::State& state, const char* text) {
    TextLayout label;
    label.SetBox({{0, 0}, {300, 200}});
    // The trailing space makes a second string that differs from the first. Taking turns between
    // them means that SetText is never given the text it already has.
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

// What the first text in a new script costs.
void NewGlyphs(benchmark::State& state) {
    const FontFace& face = *Font::Default()->FaceFor(U'生', false, false);
    for (auto frame : state) {
        // A new atlas in each step, so that all 100 glyphs are missing every time; making and
        // destroying it is part of the measured time.
        GlyphAtlas atlas;
        for (char32_t code = U'生'; code < U'生' + 100; ++code) atlas.Find(face, face.GlyphOf(code));
    }
}
BENCHMARK(NewGlyphs)->Name("drawing/100 new glyphs")->Unit(benchmark::kMillisecond);

}   // namespace
