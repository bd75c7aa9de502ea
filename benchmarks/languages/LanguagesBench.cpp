// What other languages cost: a switch, and texts in scripts that must be shaped.

#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "engine/text/TextLayout.h"
#include "text/Localization.h"

using namespace engine;
using namespace game;

namespace {

void Switch(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    for (auto step : state) {
        // Every iteration is a real switch, from English to German or back, so the result averages
        // both directions.
        localization().SetLanguage(localization().Code() == "en" ? "de" : "en");
        // Part of the measurement, so that work put off until the next frame is counted too.
        loop().RunFrame(FRAME);
    }
    // The language is global and would otherwise carry over into the benchmarks that follow.
    localization().SetLanguage("en");
}
BENCHMARK(Switch)->Name("languages/a switch in the full main scene")->Unit(benchmark::kMillisecond);

void SetLabels(benchmark::State& state, const char* code, const char* words, bool change) {
    localization().SetLanguage(code);
    std::vector<TextLayout> labels(500);
    std::array texts = {fmt::format("{} 1.25", words), fmt::format("{} 1.26", words)};
    size_t round = 0;
    for (auto step : state) {
        // Adds 1 or 0: with a change the labels swap between 1.25 and 1.26 in every step, without
        // one they get the first text each time.
        round += change;
        for (TextLayout& label : labels) {
            label.SetText(texts[round % 2]);
            benchmark::DoNotOptimize(label.Shapes());
        }
    }
    localization().SetLanguage("en");
}

// Initialising this constant registers ten benchmarks, five languages with and without a change,
// before main() begins. Its value is of no use.
const bool labels = [] {
    for (auto [code, words] : {std::pair{"en", "Entropy a second"},
                               {"ar", "إنتروبيا في الثانية"},
                               {"hi", "एन्ट्रॉपी प्रति सेकंड"},
                               {"th", "เอนโทรปีต่อวินาที"},
                               {"ja", "毎秒のエントロピー"}}) {
        for (bool change : {true, false}) {
            std::string name = fmt::format("languages/500 {} labels in {}", change ? "changed" : "unchanged", code);
            // Runs long after this loop has ended. The code and the words are pointers to string
            // literals, so they are still valid then.
            benchmark::RegisterBenchmark(name.c_str(), SetLabels, code, words, change)->Unit(benchmark::kMillisecond);
        }
    }
    return true;
}();

}   // namespace
