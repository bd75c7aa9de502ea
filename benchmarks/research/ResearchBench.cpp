#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "debug/rules/PrimarySimulationLockManager.h"
#include "items/ItemLiterals.h"
#include "research/panel/PredictionMatrixPanel.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixGoalPlanner.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

namespace game {

namespace {

// All five holders, every unit early in its last tier, and one of them running.
struct LateGame : Game {
    LateGame() {
        for (const char* id : {"stat_ascend", "a_ascension", "re_first_reboot_started", "item_earth", "k_future_space"})
            ItemInfo::FindItem(id).SetOwned(1);
        engine::loop().RunFrame(FRAME);
        GameController::LoadView(GameViewID::TREE);
        for (int i = 0; i < 120; ++i) engine::loop().RunFrame(FRAME);
        PredictionMatrixResearchManager::playsWithoutFrames = true;   // however long a benchmark goes without one
        for (const auto& unit : PredictionMatrixResearchDefinitions::All())
            PrimarySimulationLockManager::SetPredictionLevel(unit.UnitType, 50, 9);
        if (!research().TryStartResearch(PredictionMatrixUnitType::Entropy))
            throw std::logic_error("research isn't ready");
    }
};

// What the room does in a frame with a fixed step, and what the dashboard asks it.
void Closed(benchmark::State& state) {
    LateGame game;
    for (auto _ : state) {
        research().Update();
        research().SynchronizeTickResearch();
        PredictionMatrix::FinishIntroduction();
        benchmark::DoNotOptimize(PredictionMatrix::IsTabUnlocked() + PredictionMatrix::GetCount());
    }
}
BENCHMARK(Closed)->Name("research/a frame, the matrix closed")->Unit(benchmark::kMicrosecond);

void Buying(benchmark::State& state) {
    LateGame game;
    for (auto _ : state) PredictionMatrix::OnItemBought(*"item_fish"_item);
}
BENCHMARK(Buying)->Name("research/what a purchase adds")->Unit(benchmark::kMicrosecond);

// Measures a whole frame in the engine's view. What the panel costs is the difference between the two states of the
// HUD.
void Frame(benchmark::State& state, HudState hud) {
    LateGame game;
    PredictionMatrixPanel::OpenPredictionMatrix(hud);
    auto frame = [] {
        engine::loop().RunFrame(FRAME);
        ui().Canvas().Paint();
    };
    for (int i = 0; i < 120; ++i) frame();
    if ((ui().object().FindDescendant("horizon_entropy") && ui().hud->GetState() == HudState::Split) !=
        (hud == HudState::Split))
        state.SkipWithError("the panel is not as it was asked for");
    for (auto _ : state) frame();
}
BENCHMARK_CAPTURE(Frame, closed, HudState::Minimized)
    ->Name("research/a whole frame, panel away")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, open, HudState::Split)
    ->Name("research/a whole frame, panel open")
    ->Unit(benchmark::kMicrosecond);

// The planner's longest way: it has no goal yet, and scores every level that makes ideas grow.
void Planner(benchmark::State& state) {
    LateGame game;
    for (auto _ : state) {
        PredictionMatrixRecommendationSnapshot snapshot;
        snapshot.Capture();
        snapshot.VisibleMetabitUpgrades = 0;
        snapshot.VisibleKnowledgeUpgrades = 9;
        snapshot.OwnedIdeaChambers = 0b111111;
        benchmark::DoNotOptimize(PredictionMatrixGoalPlanner().Evaluate(snapshot));
    }
}
BENCHMARK(Planner)->Name("research/the planner, all at tier X")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
