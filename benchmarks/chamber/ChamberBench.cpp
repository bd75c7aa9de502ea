#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "chamber/rules/Singularity.h"
#include "chamber/view/ChamberEntry.h"
#include "chamber/view/ChamberPhases.h"
#include "chamber/view/ChamberView.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "presentation/figures/Tesseract.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

// The chamber behind the breach, with every node complete and the last chapter's head.
struct FullChamber : Game {
    FullChamber() {
        opensUnaskedPanels = false;
        for (const char* id : {"a_ascension", "stat_ascend", "stat_future_breach_progress"})
            ItemInfo::FindItem(id).SetOwned(1);
        for (MissionsV2::TreeType track : MissionsV2::TRACKS) {
            for (MissionsV2::Chapter& chapter : primaryMissions()->Unit().Track(track)) {
                for (MissionsV2::Mission& mission : chapter.missions) MarkMissionCollected(mission);
                if (ItemInfo* glitch = chapter.Glitch()) glitch->dVar4 = 1;
            }
        }
        Singularity::Restore();
        ChamberEntry::GoToTerminusChamber();
        for (int i = 0; i < 180; ++i) engine::loop().RunFrame(FRAME);
    }
};

// The whole game's frame. Asking for the head's extent blends its mesh, as drawing it would.
void Shown(benchmark::State& state) {
    FullChamber game;
    auto meshes =
        GameViewMapRoom::GetInstance()->phases().singularityPhaseGO()->GetAllInChildren<engine::MeshRenderer>();
    for (auto _ : state) {
        engine::loop().RunFrame(FRAME);
        for (const engine::MeshRenderer* mesh : meshes) benchmark::DoNotOptimize(mesh->Extent());
    }
}

// A frame in the reality engine, with the chamber loaded and without it.
void Hidden(benchmark::State& state) {
    FullChamber game;
    GameController::LoadView(GameViewID::ASCENSION);
    if (state.range(0) == 0) GameViewMapRoom::GetInstance()->object().Destroy();
    for (auto _ : state) engine::loop().RunFrame(FRAME);
}

void TesseractFrame(benchmark::State& state) {
    Game game;
    auto& tesseract = engine::world().Active().Add("tesseract").Add<Tesseract>();
    tesseract.speed[UtilsGeom4D::ZW] = -240;
    for (auto _ : state) {
        tesseract.OnFrame();
        benchmark::DoNotOptimize(tesseract.Extent());   // builds its edges
    }
}

BENCHMARK(Shown)->Name("chamber/frame with all nodes")->Unit(benchmark::kMillisecond);
BENCHMARK(Hidden)->Name("chamber/frame elsewhere, with it loaded")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(TesseractFrame)->Name("chamber/tesseract")->Unit(benchmark::kMicrosecond);

}   // namespace

}   // namespace game
