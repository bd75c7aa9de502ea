// ./bench [NAME] --profile also tells where the time went.

#include <benchmark/benchmark.h>

#include "engine/base/Profiler.h"

int main(int count, char** values) {
    char** end = std::remove_if(values, values + count, [](std::string_view value) { return value == "--profile"; });
    engine::ProfileLabel::isOn = end != values + count;
    count = int(end - values);
    benchmark::Initialize(&count, values);
    if (benchmark::ReportUnrecognizedArguments(count, values)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    if (engine::ProfileLabel::isOn) fmt::print("\n{}", engine::ProfileLabel::Report());
}
