/*
 * Times a frame in the full garden of each event that has one, found by searching the content
 * folder, so a new event with a garden.txt joins in without a change here.
 */
#include "../support/FullEvent.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/FilesOfFolders.h"

namespace game {

namespace {

// The keys of all events that have a garden.
const std::vector<std::string>& Keys() {
    // Searched once, at the first call. That call comes from the registration below, which runs
    // before main.
    static const std::vector<std::string> keys = [] {
        std::vector<std::string> found;
        for (const auto& garden : engine::FilesOfFolders(engine::ContentFolder() / "events", "garden.txt"))
            found.push_back(garden.parent_path().filename());
        return found;
    }();
    return keys;
}

void GardenOfEvent(benchmark::State& state) {
    // The benchmark's argument is an index into the keys, from 0 to their number less one.
    const std::string& key = Keys()[size_t(state.range())];
    FullEvent game(key);
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    game.Measure(state);
    state.SetLabel(key);
}

BENCHMARK(GardenOfEvent)
    ->Name("all-events/frame in a full garden")
    ->DenseRange(0, int64_t(Keys().size()) - 1)
    ->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
