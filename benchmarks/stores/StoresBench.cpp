#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "stores/artifacts/ArtifactStore.h"
#include "stores/lists/ListStore.h"
#include "stores/rules/ResearchList.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

namespace {

// A whole frame of the game with everything owned. Open stores cost the difference to closed ones.
void Frame(benchmark::State& state, bool areOpen) {
    Game game;
    game.ShowEverything();
    if (areOpen) {
        ui().hud->Dashboard->SetPanelState(AbstractDashboard::PanelState::Life);
        ui().ShowStorePopup(2);
        DurireStore::OpenLogitStore();
    }
    auto frame = [] {
        // Stories that came with all the items would stop the game.
        if (UIBasePanel* story = UIBasePanel::ActivePanel(); story && story->pause) story->ClosePanel();
        engine::loop().RunFrame(FRAME);
        ui().Canvas().Paint();
    };
    for (int i = 0; i < 600; ++i) frame();
    for (auto _ : state) frame();
}
BENCHMARK_CAPTURE(Frame, closed, false)->Name("stores/a frame, all closed")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, open, true)->Name("stores/a frame, all open")->Unit(benchmark::kMicrosecond);

// No research is owned, and the list moves by a row in each frame.
void Scrolling(benchmark::State& state) {
    Game game;
    game.ShowEverything();
    for (ResearchList* list : {&ResearchList::Entropy(), &ResearchList::Ideas()}) {
        for (const auto& item : list->Entries()) item->SetOwned(0);
    }
    ui().hud->Dashboard->SetPanelState(AbstractDashboard::PanelState::Research);
    for (int i = 0; i < 600; ++i) engine::loop().RunFrame(FRAME);
    auto& store = *ui().hud->Dashboard->object().GetInChildren<ListStore>();
    const StoreList::Items shown = store.list->Shown();
    size_t row = 0;
    for (auto _ : state) {
        store.ScrollTo(*shown[row++ % shown.size()]);
        engine::loop().RunFrame(FRAME);
        ui().Canvas().Paint();
    }
    state.counters["rows"] = double(shown.size());
}
BENCHMARK(Scrolling)->Name("stores/a frame, research scrolls")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
