#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "items/ItemMatchers.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/Lootboxes.h"
#include "stores/cards/CardStore.h"
#include "ui/UIManager.h"

namespace game {

namespace {

void Show(const char* gallery, const char* rank, int level) {
    engine::world().Load(gallery);
    for (int i = 0; i < 10; ++i) engine::loop().RunFrame(FRAME);
    ItemInfo::FindItem(rank).SetOwned(50);
    for (ItemInfo* card : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER)) {
        card->SetOwned(level);
        card->progress = 0;
    }
}

// Low levels are the slower case: most draws find a card that has all the copies it may get.
void Diamonds(benchmark::State& state) {
    Game game;
    Show("gallery geodes", "stat_dino_rank", int(state.range()));
    engine::LogWatch quiet;
    for (auto _ : state) benchmark::DoNotOptimize(Lootboxes::Open(*LootboxInfo::Find("diamond"), 20));
}
BENCHMARK(Diamonds)->Name("cards/20 diamond geodes at rank 50, level")->Arg(2)->Arg(10)->Unit(benchmark::kMillisecond);

// The grid with the tiles of both series, which no player sees at once.
void Grid(benchmark::State& state) {
    Game game;
    Show("gallery stars", "stat_beyond_rank", 3);
    CardStore& store = *CardStore::Make(ui().GetPanelContainer()).Get<CardStore>();
    store.Init();
    store.SortCardRarity(CardRarity::All);
    auto frame = [&] {
        store.UpdateCanAfford();
        benchmark::DoNotOptimize(store.GetCount());
        engine::loop().RunFrame(FRAME);
        ui().Canvas().Paint();
    };
    for (int i = 0; i < 120; ++i) frame();
    for (auto _ : state) frame();
    state.counters["cards"] = store.GetActiveItems();
}
BENCHMARK(Grid)->Name("cards/a frame with the open grid")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
