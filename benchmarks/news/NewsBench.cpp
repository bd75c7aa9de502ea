#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"
#include "online/news/GameNewsPanel.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/news/GameNewsManager.h"
#include "online/rules/notifications/NotificationManager.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

// What the room has in the scene: its two managers, the HUD's button, and its places in the tree.
std::vector<Component*> PartsOfTheRoom() {
    constexpr std::string_view PLACES[] = {"News", "Portal", "Contest stand", "Live vote", "Shared tapping"};
    std::vector<Component*> parts = {&NotificationManager::GetInstance(), GameNewsManager::instance()};
    for (const auto& scene : world().Scenes()) {
        for (const auto& root : scene->Objects()) {
            for (std::string_view name : PLACES) {
                if (SceneObject* place = root->FindDescendant(name))
                    std::ranges::copy(place->GetAllInChildren<Component>(), std::back_inserter(parts));
            }
        }
    }
    return parts;
}

// What closed panels cost would be lost in the noise of a whole frame, so the room's parts take their steps alone. That
// is an upper bound: the loop leaves out those that have no step.
void PanelsClosed(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    std::vector<Component*> parts = PartsOfTheRoom();
    for (auto _ : state) {
        for (Component* part : parts) {
            part->OnFixedStep();
            part->OnFrame();
        }
    }
    state.counters["parts"] = double(parts.size());
}
BENCHMARK(PanelsClosed)->Name("news/the room's share of a frame, all closed")->Unit(benchmark::kMicrosecond);

// The service's files, with so many stories in place of its own, for as long as this lives.
class ServedStories {
public:
    explicit ServedStories(int count) {
        std::filesystem::copy(ContentFolder() / "service", folder, std::filesystem::copy_options::recursive);
        std::string stories;
        for (int i = 0; i < count; ++i)
            stories += fmt::format(
                "story story_{0} 2020-01-01\n\ttitle \"What happened on day {0}\"\n\tbody \"Much.\"\n\tgift_cubes "
                "{1}\n",
                i, i % 3);
        WriteFile(folder / "news.txt", stories);
        HomeLink::contentFolder = folder;
    }
    ~ServedStories() {
        HomeLink::contentFolder = std::filesystem::path();
        std::filesystem::remove_all(folder);
    }

private:
    std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("deep-time-news-{}", getpid());
};

// The rows are built, laid out and painted, and those of the last time destroyed.
void Index(benchmark::State& state) {
    ServedStories stories(100);
    Game game;
    GameNewsManager::LeaveTutorial();
    GameNewsPanel& panel = GameNewsPanel::ShowNewsModal();
    while (panel.State() == GameNewsPanel::NewsState::LOADING) loop().RunFrame(FRAME);
    for (auto _ : state) {
        panel.ShowNewsList();
        loop().RunFrame(FRAME);
        ui().Canvas().Paint();
    }
    state.counters["stories"] = double(GameNewsManager::instance()->NewsItems().size());
}
BENCHMARK(Index)->Name("news/the frame that opens an index of 100 stories")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
