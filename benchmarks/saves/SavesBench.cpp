#include <benchmark/benchmark.h>
#include <unistd.h>

#include "core/GameScene.h"
#include "engine/system/Application.h"
#include "items/ItemInfo.h"
#include "save/LiveRecord.h"
#include "save/SaveFileIO.h"
#include "save/SaveSystem.h"
#include "save/SaveWriter.h"
#include "save/Serializer.h"

namespace game {

namespace {

// A player who has been everywhere: 3,000 items in the registry, and the other simulations full, too.
class FullGame {
public:
    static constexpr int ITEMS = 3000;

    FullGame() {
        engine::application().dataFolder = folder;
        std::filesystem::create_directories(folder);
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        constexpr CategoryType KINDS[] = {CategoryType::NONE, CategoryType::UPGRADE, CategoryType::RESEARCH,
                                          CategoryType::STAT};
        for (int i = 0; i < ITEMS; ++i) {
            ItemDefinition item;
            item.type = fmt::format("item_of_the_benchmark_{}", i);
            item.category = KINDS[i % std::size(KINDS)];
            ItemInfo::RegisterMe(std::move(item)).SetOwned(BigNumber(1.0 + i / 1000.0, i));
        }
        SaveSystem::InitSave();
        SaveFile& save = SaveSystem::save();
        RankSaveData rank{.completed = 10, .collected = 9, .missions = std::vector<MissionSaveData>(10)};
        for (SaveFile::Items* items : {&save.dinoItems, &save.beyondItems, &save.eventItems}) {
            for (int i = 0; i < 400; ++i) {
                ItemSaveData data{BigNumber(i)};
                data.dVars = {1, 2, 3, 4};
                items->Set(fmt::format("d_of_another_simulation_{}", i), data);
            }
        }
        for (SaveFile::Ranks* ranks : {&save.dinoRanks, &save.beyondRanks, &save.eventRanks}) ranks->assign(50, rank);
        for (int i = 0; i < 200; ++i) save.stateVars.Set(fmt::format("state_{}", i), i);
    }
    ~FullGame() {
        saveWriter().Finish();
        GameScene::InvalidateSimulation();
        ItemInfo::Clean();
        std::filesystem::remove_all(folder);
    }

private:
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("deep-time-bench-{}", getpid());
};

// All that the main thread does for a save.
void Save(benchmark::State& state) {
    FullGame game;
    for (auto save : state) {
        SaveSystem::SaveGame();
        state.PauseTiming();
        saveWriter().Finish();
        state.ResumeTiming();
    }
    state.counters["bytes"] = double(Quillon::Serializer::ToByteArray(SaveSystem::save()).size());
}
BENCHMARK(Save)->Name("saves/save, on the main thread")->Unit(benchmark::kMillisecond);

void SaveAndWait(benchmark::State& state) {
    FullGame game;
    for (auto save : state) SaveSystem::SaveGameAndWait();
}
BENCHMARK(SaveAndWait)->Name("saves/save and wait for the disk")->Unit(benchmark::kMillisecond)->UseRealTime();

void Store(benchmark::State& state) {
    FullGame game;
    for (auto store : state) StoreLiveGame(SaveSystem::save());
}
BENCHMARK(Store)->Name("saves/live game into the record")->Unit(benchmark::kMillisecond);

void Serialise(benchmark::State& state) {
    FullGame game;
    for (auto save : state) benchmark::DoNotOptimize(Quillon::Serializer::ToByteArray(SaveSystem::save()));
}
BENCHMARK(Serialise)->Name("saves/record to bytes")->Unit(benchmark::kMillisecond);

void Read(benchmark::State& state) {
    FullGame game;
    SaveSystem::SaveGameAndWait();
    for (auto read : state)
        benchmark::DoNotOptimize(SaveFileIO::ReadSaveSlotFromFile(SaveFileIO::GetCurrentSaveSlotIndex()));
}
BENCHMARK(Read)->Name("saves/read a slot")->Unit(benchmark::kMillisecond);

void Load(benchmark::State& state) {
    FullGame game;
    SaveSystem::SaveGameAndWait();
    for (auto load : state) LoadLiveGame(SaveSystem::save());
}
BENCHMARK(Load)->Name("saves/record into the live game")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
