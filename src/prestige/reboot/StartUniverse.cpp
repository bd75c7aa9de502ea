#include "prestige/reboot/StartUniverse.h"

#include "economy/Calculator.h"
#include "economy/ChronosTicks.h"
#include "economy/RealityEngineAdvice.h"
#include "engine/base/Clocks.h"
#include "game/GameControllerBase.h"
#include "game/GardenLoader.h"
#include "game/rules/TimeManager.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/CrashReporter.h"
#include "presentation/CameraHandler.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void StartUniverse::RebootUniverse() {
    CrashReporter::Breadcrumb("gameplay", "prestige", std::to_string(Calculator::GetMainSimPrestigeCount()));
    TimeManager::pauseSimTimer = false;
    TimeManager::instance().ResetSimTimer();
    TickController::ResetForReboot();
    double start = Calculator::KickstartAmount();
    Calculator::GivePayment(Cry::MakeA(start) + Cry::MakeB(start));
    Calculator::isAscending = false;
    GameController::SetAutoBuySpeed();
    SaveSystem::SaveGame();
}

void StartUniverse::OnCreate() {
    button = Look::AddButton(object(), "start_universe", Look::REBOOT, [this] { OnPressedYes(); }).object();
    button->SetSiblingIndex(0);
}

// The button stays grey while the player still has something to spend.
void StartUniverse::OnFixedStep() {
    constexpr double LOOK_EVERY = 0.5;
    button->SetActive(Calculator::isAscending);
    untilLook -= Clocks::FIXED_STEP;
    if (untilLook > 0 || !Calculator::isAscending) return;
    untilLook = LOOK_EVERY;
    bool canSpend = bool(RealityEngineAdvisor().GetPotentialPurchase({}));
    button->Get<UIButtonBase>()->SetTint(canSpend ? Look::DISMISS : Look::REBOOT);
}

void StartUniverse::OnPressedYes() {
    if (!Calculator::isAscending) return;
    button->SetActive(false);
    RebootUniverse();
    GameControllerBase& controller = *GameController::instance();
    if (auto* gardens = controller.Get<GardenLoader>()) gardens->InitiateGardenLoad();
    controller.StartRoutine(Show());
}

// The engine starts up, everything turns white, and there is a world again.
Routine StartUniverse::Show() {
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();
    CameraHandler& camera = *GameController::camHandler;
    Image& white = *ui().black;
    white.SetColor(WHITE.WithAlpha(0));
    AudioController::getSingleton().PlaySfx("Reality_Start_Up");
    Ref<NodeBase> machine = "a_ascension"_item->lifeTile;
    if (machine) camera.PanTo(machine->object().WorldPosition(), 1);
    co_await engine::RealTime{1_s};
    if (machine) machine->TriggerSonarParticleEffect();
    co_await engine::RealTime{2_s};
    camera.ZoomTo(2, 0.1f);
    co_await FadeTo(white, 1, 0.1_s).InRealTime();

    GameView* left = GameController::CurrentView();
    float fov = left->fov;
    GameController::LoadView(GameViewID::TREE);
    left->fov = fov;   // the camera came so near only for the show
    AudioController::getSingleton().PlayBgmInterlude("bgmWelcome");
    FadeTo(white, 0, 0.6_s).InRealTime();   // the player may play while the eyes get used to the night
}

}   // namespace game
