/*
 * Times the debugging tools: a scope of the loading profile while it is off, the two frame
 * counters, the comparison of two saves, and the loading of a late save. To see whether the frame
 * counters allocate, it replaces the global new and delete, which affects the whole benchmark
 * program. The other benchmarks here use only their times and own counters.
 */
#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "core/Simulation.h"
#include "core/TreeLoadingProfile.h"
#include "debug/rules/CannedSaves.h"
#include "debug/saves/CannedSaveMaker.h"
#include "debug/tools/FrameCounters.h"
#include "engine/canvas/Label.h"
#include "save/tools/SaveDiff.h"

// Counts the allocations of all benchmarks, which costs each one addition.
static thread_local size_t allocations = 0;
// A size of 0 is raised to 1, because malloc may answer 0 with null, which would look like a lack
// of memory. The plain array form of new ends up here too, while the forms for special alignment
// don't. The count is kept for each thread, so a reader sees just the allocations of its own.
void* operator new(size_t size) {
    ++allocations;
    void* memory = std::malloc(std::max<size_t>(size, 1));
    return memory ? memory : throw std::bad_alloc();
}
// What malloc gave must go back through free, so both the plain and the sized delete are replaced
// along with new.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

using namespace engine;

namespace game {

namespace {

void ScopeWhileOff(benchmark::State& state) {
    for (auto each : state) {
        TreeLoadingProfile::Scope scope(TreeLoadingProfile::Icon, "item_earth");
        // Makes the compiler treat memory as used at this point, so that it can't drop the scope's
        // work.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(ScopeWhileOff)->Name("debug/a scope of the tree's profile, while off");

// The frames are never quite alike, so the texts change.
void CountFrames(benchmark::State& state) {
    SceneObject &line = world().Active().Add("line"), &block = world().Active().Add("block");
    auto& rate = line.Add<FpsToText>();
    rate.TargetText = line.Add<Label>();
    rate.SetAdvancedMode(FpsToText::AdvancedModes::WorstSample, false);
    auto& average = block.Add<FPSCounter>();
    average.FPSCounterText = block.Add<Label>();
    auto frame = [&, number = 0]() mutable {
        // Runs through 97 lengths, from 0.016 to 0.0256 seconds: the first frame takes 0.0161, the
        // 97th 0.016.
        double seconds = 0.016 + 0.0001 * (++number % 97);
        rate.CountFrame(seconds);
        average.CountFrame(seconds);
    };
    // More than two rounds of the 97 lengths, so that buffers which grow at first have their size
    // before the counting starts.
    for (int warmUp = 0; warmUp < 200; ++warmUp) frame();
    size_t made = 0;
    for (auto each : state) {
        // Taking the difference around each frame leaves out what is allocated between iterations.
        // The sum is over all iterations, not for one frame.
        size_t before = allocations;
        frame();
        made += allocations - before;
    }
    state.counters["allocations"] = double(made);
    world().UnloadAll();
}
BENCHMARK(CountFrames)->Name("debug/both frame counters, a frame");

// The save of a player who has been everywhere. Every tenth entry depends on the variant.
SaveFile FullRecord(int variant) {
    // Between variants 0 and 1, entry 10 changes from 10 to 11, while entry 11 stays the same.
    // That makes 300 of the 3,000 variables differ, and 80 of the 800 items in each of the five
    // groups.
    SaveFile save;
    auto amount = [=](int i) { return i % 10 == 0 ? i + variant : i; };
    for (int i = 0; i < 3000; ++i)
        save.customVars.Set(fmt::format("item_of_the_benchmark_{}", i), std::to_string(amount(i)));
    for (SaveFile::Items* items :
         {&save.metaVars, &save.mainItems, &save.dinoItems, &save.beyondItems, &save.eventItems}) {
        for (int i = 0; i < 800; ++i) {
            // The reference is bound to the entry in the save, so the values set next are stored
            // there too.
            ItemSaveData& data = (*items)[fmt::format("item_of_the_benchmark_{}", i)] = ItemSaveData(amount(i));
            data.dVars = {1, 2, 3, 4};
        }
    }
    for (SaveFile::Ranks* ranks : {&save.dinoRanks, &save.beyondRanks, &save.eventRanks})
        ranks->assign(50, {.completed = 10, .collected = 9, .missions = std::vector<MissionSaveData>(10)});
    return save;
}

void Compare(benchmark::State& state) {
    SaveFile a = FullRecord(0), b = FullRecord(1);
    for (auto each : state)
        state.counters["differences"] = SaveFileParserUtil::ComputeSaveDiff(a, b).CountDifferences();
}
BENCHMARK(Compare)->Name("debug/two full records compared")->Unit(benchmark::kMillisecond);

// Measures the time from the press of the button until the tree stands.
void LoadLateSave(benchmark::State& state) {
    Game game;
    CannedSaves::otherFolder = application().dataFolder / "canned";
    world().UnloadAll();
    Simulation::Start(SimulationOrigin::MainSimulation);
    // Made once, outside the measured loop, which then installs the same save each time.
    if (!CannedSaveMaker::Make("breach")) return state.SkipWithError("there is no late save");
    for (auto each : state) {
        // Still set from the last load. Unless it is cleared before the save is installed, the
        // wait below could end too early.
        Preloader::bLoadComplete = false;
        CannedSaves::Install(LocalSaveLoader::TemplatePath("breach"), "template", "main");
        while (!Preloader::IsSceneReady() || !Preloader::bLoadComplete) loop().RunFrame(FRAME);
    }
}
BENCHMARK(LoadLateSave)
    ->Name("debug/a late canned save, until it is playable")
    ->Iterations(3)
    ->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
