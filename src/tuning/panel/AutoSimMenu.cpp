#include "tuning/panel/AutoSimMenu.h"

#include "core/Simulation.h"
#include "debug/menu/DebugMenu.h"
#include "debug/menu/DebugWidgets.h"
#include "debug/rules/DebugController.h"
#include "engine/render/Window.h"
#include "engine/system/Application.h"
#include "game/Preloader.h"
#include "presentation/UIQualitySettings.h"
#include "tuning/panel/SceneStage.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

namespace {

// The main simulation with nothing to see. Time passes only by the rounds of the run.
const RegisterScene unseen("autoplay", [](Scene& scene) {
    // The loading screen outlives its scene, and would bring the main scene in the middle of the run.
    if (Preloader* loading = FindLoaded<Preloader>()) loading->object().Destroy();
    Simulation::Start(SimulationOrigin::MainSimulation);
    scene.Keep(clocks().StandStill());
});

void SetUsable(UIButtonBase& button, bool isUsable) {
    button.isDisabled = !isUsable;
    button.object().GetOrAdd<CanvasGroup>().SetAlpha(isUsable ? 1 : 0.45f);
}

void SetFramePace(bool isUnlimited) {
    if (!isUnlimited) return UIQualitySettings::Apply();
    if (Window* window = Window::Current()) {
        window->SetVsync(false);
        window->SetFrameCap(0);
    }
}

}   // namespace

AutoSimMenu& AutoSimMenu::Open() {
    if (!instance) world().Persistent().Add("AutoSim menu").Add<AutoSimMenu>();
    return *instance;
}

void AutoSimMenu::OnCreate() {
    LogInfo("Auto Sim Started");
    instance = this;
    run.stage = &SceneStage::Instance();
    if (DebugController::CheckDebugMode()) AddView();
}

void AutoSimMenu::StartSoon() { StartRoutine(WaitThenStart()); }

Routine AutoSimMenu::WaitThenStart() {
    co_await 1_s;
    run.StartSim();
}

void AutoSimMenu::BeginBatch() {
    batch.emplace(run).OnFinished.Connect(this, [](bool isSuccess) {
        if (!isSuccess) application().Fail();
        application().Quit();
    });
    SetFramePace(true);
    if (!application().isHeadless) return;
    run.stage = &AutoPlayStage::WithoutScreen();
    Simulation::End();
    world().Load("autoplay");
}

void AutoSimMenu::OnFrame() {
    constexpr double WORK_WITHOUT_WINDOW = 0.1;   // seconds a frame
    if (batch) batch->Step(application().isHeadless ? WORK_WITHOUT_WINDOW : 0);
    else run.Step();

    if (std::exchange(wasRunning, run.IsActive()) != run.IsActive()) SetFramePace(run.IsActive());
    if (refreshView && Simulation::Running()) refreshView();
}

void AutoSimMenu::OnApplicationQuit() { run.EndNow(); }

void AutoSimMenu::AddView() {
    BuildScope building;
    AddWindowCanvas(object(), DebugMenu::CANVAS_ORDER - 1);
    SceneObject& menu = Look::AddColumn(object(), "automation-menu", 8);
    RectOf(menu).PlaceAt(LEFT, {12, -40}, {300, 0});
    menu.Add<Image>().SetStyle({.top = Look::GLASS, .bottom = Look::NIGHT, .radius = Look::BUTTON_RADIUS});
    menu.Get<VerticalLayout>()->SetPadding(Margins::All(12));
    menu.Add<SizeFitter>().SetFits(false, true);
    DebugLook::MakeDraggable(menu);

    DebugLook::AddLine(menu, Look::HIGHLIGHT).SetText("AutoSim");
    Label &params = DebugLook::AddLine(menu), &state = DebugLook::AddLine(menu, Look::TEXT);
    params.SetText(run.ParamsText());
    params.object().name = "params";
    state.object().name = "state";
    SceneObject& buttons = DebugLook::AddFlow(menu, "buttons");
    UIButtonBase& start = DebugLook::AddButton(buttons, "Start", [this] { run.StartSim(); });
    UIButtonBase& stop = DebugLook::AddButton(buttons, "Stop", [this] { run.StopSim(); });
    start.object().name = "start";
    stop.object().name = "stop";
    refreshView = [this, &state, &start, &stop, shown = std::optional<bool>()]() mutable {
        state.SetText(run.StateText());
        if (std::exchange(shown, run.IsActive()) == run.IsActive()) return;
        start.SetText(run.IsActive() ? "Running" : "Start");
        SetUsable(start, !run.IsActive());
        SetUsable(stop, run.IsActive());
    };
}

}   // namespace game
