#include <benchmark/benchmark.h>

#include "core/BigNumber.h"
#include "engine/base/Random.h"

using namespace game;

namespace {

// Amounts as a running game has them: prices and incomes of neighbouring sizes, all within the range of doubles, so
// that both kinds of numbers do the same work.
template <class Number>
struct Amounts {
    static constexpr size_t COUNT = 1024;
    std::array<Number, COUNT> left, right;
    std::array<double, COUNT> powers;

    Amounts() {
        engine::Random random(7);
        for (size_t i = 0; i < COUNT; ++i) {
            double size = random.Range(0.0, 100.0);
            left[i] = std::pow(10, size);
            right[i] = std::pow(10, size + random.Range(-8.0, 8.0));
            powers[i] = random.Range(1, 60);
        }
    }
};

template <class Number, class Operation>
void Measure(benchmark::State& state, Operation operation) {
    static const Amounts<Number> amounts;
    for (auto _ : state) {
        for (size_t i = 0; i < amounts.COUNT; ++i) {
            benchmark::DoNotOptimize(operation(amounts.left[i], amounts.right[i], amounts.powers[i]));
        }
    }
    state.counters["each"] = benchmark::Counter(double(state.iterations() * amounts.COUNT),
                                                benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

template <class Operation>
void Compare(const std::string& name, Operation operation) {
    auto add = [&]<class Number>(const char* kind, Number) {
        benchmark::RegisterBenchmark(("numbers/" + name + "/" + kind).c_str(),
                                     [=](benchmark::State& state) { Measure<Number>(state, operation); });
    };
    add("double", double());
    add("big", BigNumber());
}

double Log10(double value) { return std::log10(value); }
double Power(double base, double power) { return std::pow(base, power); }
BigNumber Power(BigNumber base, double power) { return Pow(base, power); }

const bool registered = [] {
    Compare("add", [](const auto& a, const auto& b, double) { return a + b; });
    Compare("multiply", [](const auto& a, const auto& b, double) { return a * b; });
    Compare("divide", [](const auto& a, const auto& b, double) { return a / b; });
    Compare("compare", [](const auto& a, const auto& b, double) { return a < b; });
    Compare("afford", [](const auto& a, const auto& b, double) { return a >= b; });
    Compare("log10", [](const auto& a, const auto&, double) { return Log10(a); });
    Compare("power", [](const auto& a, const auto&, double power) { return Power(a, power); });
    return true;
}();

}   // namespace
