#include "../events/FullEvent.h"
#include "engine/base/EnumNames.h"
#include "events/rules/MasterLtEDatabase.h"

namespace game {

namespace {

void GardenOfEvent(benchmark::State& state) {
    std::string key(engine::NameOf(LteServer::EventId(state.range())));
    if (!exists(MasterLtEDatabase::FolderOf(key) / "garden.txt")) return state.SkipWithError("It has no garden");
    FullEvent game(key);
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    game.Measure(state);
    state.SetLabel(key);
}

BENCHMARK(GardenOfEvent)
    ->Name("all-events/frame in a full garden")
    ->Apply([](benchmark::internal::Benchmark* each) {
        for (int id = 0; id < int(LteServer::EventId::test); ++id) {
            if (LteServer::EventId(id) != LteServer::EventId::import) each->Arg(id);
        }
    })
    ->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
