/*
 * Times frames of the Beyond when it is as full as it gets, once with the tree beside the missions
 * and once among the constellations. FullSky brings the game to that state as it is made. The
 * benchmarks then choose what is in view and call Measure, which lets the view settle for 240
 * frames before it starts timing.
 */
#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "beyond/rules/Beyond.h"
#include "beyond/rules/Constellations.h"
#include "beyond/rules/DispatchManager.h"
#include "economy/Calculator.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/Resets.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) engine::loop().RunFrame(FRAME);
}

// The Beyond at its last rank, with all bodies running by themselves, all stars lit and five missions under way.
struct FullSky : Game {
    FullSky() {
        // Cleared before the scene loads, so that no panel opens by itself over the view.
        opensUnaskedPanels = false;
        engine::world().Load("lte_beyond");
        RunFrames(120);
        while (ItemInfo::GetCurrentRank() < Beyond::LAST_RANK) RankResets::ResetSystemForRank();
        for (auto& [id, item] : ItemInfo::items())
            if (item->nodeType == NodeType::MANAGER) item->SetOwned(1);
        for (ItemInfo* bar : Bars::All()) bar->SetOwned(9), bar->running = true;
        for (ItemInfo* figure : Constellations::All()) figure->SetOwned(Constellations::StarCount(*figure));
        // Pays out the price of the premium slot just before buying it. This comes before the
        // missions start, so that the new slot can be filled as well.
        Calculator::GivePayment(Cry::MakeC(DispatchManager::PREMIUM_SLOT_PRICE));
        DispatchManager::TryPurchasePremiumSlot();
        // Short missions could end while frames are measured, so one of 3600 or less is passed
        // over. The free slot is asked for anew each time, because a started mission takes one.
        for (ItemInfo* mission : DispatchManager::All())
            if (DispatchManager::DurationOf(*mission) > 3600)
                DispatchManager::StartMission(*mission, DispatchManager::GetFreeSlotIndex());
        // Comes after all changes to what is owned, so that the cached rates include them.
        Calculator::SetRateCache();
        RunFrames(120);
    }

    static void Measure(benchmark::State& state) {
        RunFrames(240);
        for (auto _ : state) RunFrames(1);
        // Shows whether the missions were still under way at the end: one that left its slot would
        // raise the number.
        state.counters["free slots"] = DispatchManager::CountFreeSlots();
    }
};

void TreeAndMissions(benchmark::State& state) {
    FullSky game;
    ui().hud->Dashboard->SetPanelState(AbstractDashboard::PanelState::Dispatch);
    ui().hud->SetState(HudState::Split);
    game.Measure(state);
}

void AllConstellations(benchmark::State& state) {
    FullSky game;
    GameController::LoadView(GameViewID::GARDEN_CONSTELLATION);
    game.Measure(state);
}

BENCHMARK(TreeAndMissions)->Name("beyond/frame with tree and missions")->Unit(benchmark::kMillisecond);
BENCHMARK(AllConstellations)->Name("beyond/frame among the constellations")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
