/*
 * Measures the HUD: a frame at rest, one with a growing bank, a question that opens and closes,
 * and banks with progress bars. All but the last use FullHud, which builds the whole UI with a
 * store tab, opens it and lets it settle before the timing starts. The bars need items of another
 * simulation, so that benchmark sets up and clears its own world.
 */
#include <benchmark/benchmark.h>

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/scene/Scene.h"
#include "engine/system/Loop.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "tree/hud/BankGroupUI.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;
using namespace game;

namespace {

// Registers the store under a name while the program starts. The tab below refers to it by the
// same string, so the two must change together.
const RegisterTemplate store("hud bench/store", [](SceneObject& parent) -> SceneObject& {
    SceneObject& object = AddRect(parent, "store").object();
    object.Add<DashboardPanel>();
    SceneObject& list = Look::AddList(object, "rows");
    for (int i = 0; i < 50; ++i) Look::AddStoreRow(list, "Jellyfish", "3 owned", FindSprite("ui/icons/life"));
    return object;
});
constexpr DashboardUI::Tab TABS[] = {{AbstractDashboard::PanelState::Life, "Life", "ui/icons/life", "hud bench/store"}};

// A HUD with all banks and an open store of 50 rows.
class FullHud {
public:
    FullHud() {
        GameScene::SetSimulation(SimulationOrigin::MainSimulation);
        Calculator::RestoreBank({1e9, 1e6, 35, 0, 0, 0, 0, 0});
        Hud& hud = BuildHud(root.hudCanvasGroup->object(), TABS);
        hud.panelGate = [] { return true; };
        // The root must know its HUD before Init() runs, and one frame passes before the state
        // changes.
        root.hud = hud;
        root.Init();
        Frame();
        hud.SetState(HudState::Split);
        // Five seconds of frames, so that the opening of the store is not part of what is
        // measured.
        for (int i = 0; i < 300; ++i) Frame();
    }
    ~FullHud() { world().UnloadAll(); }

    void Frame() {
        loop().RunFrame(1.0 / 60);
        root.Canvas().Paint();
    }

    UIManager& root = BuildUI(world().Create("bench"));

private:
    FakeClocks clock;
};

void NothingChanging(benchmark::State& state) {
    FullHud hud;
    for (auto _ : state) hud.Frame();
}
BENCHMARK(NothingChanging)->Name("hud/a frame in which nothing changes")->Unit(benchmark::kMicrosecond);

void Earning(benchmark::State& state) {
    FullHud hud;
    for (auto _ : state) {
        // A payment before every frame means that the bank never shows the same amount for long.
        Calculator::GivePayment(Cry::MakeA(1e7));
        hud.Frame();
    }
}
BENCHMARK(Earning)->Name("hud/a frame in which a bank grows")->Unit(benchmark::kMicrosecond);

void ShowBars(benchmark::State& state) {
    GameScene::SetSimulation(SimulationOrigin::Dinosaurs);
    RegisterItems(SimulationOrigin::Dinosaurs);
    for (auto& [id, item] : ItemInfo::items()) item->SetOwned(item->CanOwnMultiple() ? 50 : 1);
    BankGroupUI& banks = AddCanvas(world().Create("bench"), "banks").object().Add<BankGroupUI>();
    banks.Init();
    // Called directly, so the time holds neither the rest of the loop nor any painting.
    for (auto _ : state) banks.OnFrame();
    world().UnloadAll();
    ItemInfo::Clean();
}
BENCHMARK(ShowBars)->Name("hud/banks that progress bars fill")->Unit(benchmark::kMicrosecond);

void AskTheQuestion(benchmark::State& state) {
    FullHud hud;
    for (auto _ : state) {
        UIDecisionPanel* panel =
            hud.root.ShowDecisionPanel({.headerText = "Leave?", .buttonParams = {{.text = "Stay"}}});
        hud.Frame();
        // Each iteration covers two frames, one with the panel and one after its removal. Without
        // the removal, panels would pile up from one iteration to the next.
        panel->object().Destroy();
        hud.Frame();
    }
}
BENCHMARK(AskTheQuestion)->Name("hud/a question that comes and goes")->Unit(benchmark::kMicrosecond);

}   // namespace
