#include "prestige/reboot/StartUniverse.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "economy/RealityEngineAdvice.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/RealityEngineTile.h"
#include "prestige/reboot/RecoveryShow.h"
#include "prestige/rules/RealityReboot.h"
#include "prestige/rules/RebootAdvice.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameViewAscension.h"
#include "ui/UIManager.h"
#include "ui/hud/HudMeter.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

static Lasting<RoutineHandle> show;

// The button stays grey while the player still has something to spend.
void StartUniverse::OnCreate() {
    UIButtonBase& button = Look::AddButton(object(), "start_universe", Look::REBOOT, OnPressedYes);
    FitBelowBanks(button.object());
    RefreshEvery(object(), 0.25_s, [&button] {
        bool isShown =
            RebootAdvice::MayStartUniverse() && !AscensionUI::overrideRebootBtn && !Recovery::IsRecoveryRunning();
        button.object().SetActive(isShown);
        if (isShown) button.SetTint(RealityEngineAdvisor().GetPotentialPurchase({}) ? Look::DISMISS : Look::REBOOT);
    });
}

void StartUniverse::OnPressedYes() {
    if (!Calculator::isAscending) return;
    AssendReset::RebootUniverse();
    GameController::SetAutoBuySpeed();
    SceneController& controller = *GameController::instance();
    if (auto* gardens = controller.Get<GardenLoader>()) gardens->InitiateGardenLoad();
    show = controller.StartRoutine(Show());
}

bool StartUniverse::IsShowRunning() { return show->IsRunning(); }

// The engine starts up, everything turns white, and there is a world again.
Routine StartUniverse::Show() {
    InputHold input = ui().HoldInput();
    HudHold hud = ui().HideHud();
    CameraHandler& camera = *GameController::camHandler;
    Image& white = *ui().black;
    white.SetColor(WHITE.WithAlpha(0));
    AudioController::getSingleton().PlaySfx("Reality_Start_Up"_sound);
    Ref<NodeBase> machine = "a_ascension"_item->lifeTile;
    if (machine) camera.PanTo(machine->object().WorldPosition(), 1);
    if (auto* view = dynamic_cast<GameViewAscension*>(GameController::CurrentView())) {
        camera.ZoomTo(view->fov * 1.2f, 1);
        view->StartUniverseSequence(2_s);
    }
    co_await engine::RealTime{1_s};
    if (RealityEngineTile::instance) RealityEngineTile::instance->StartupEffect();
    if (machine) machine->TriggerSonarParticleEffect();
    co_await engine::RealTime{2_s};
    camera.ZoomTo(2, 0.1f);
    co_await FadeTo(white, 1, 0.1_s).InRealTime();

    GameView* left = GameController::CurrentView();
    float fov = left->fov;
    GameController::LoadView(GameViewID::TREE);
    left->fov = fov;   // the show had narrowed the view
    left->lastCamPos.reset();
    GameViewAscension::ForgetCamera();
    AudioController::getSingleton().PlayBgmInterlude("bgmWelcome"_sound);
    co_await FadeTo(white, 0, 0.1_s).InRealTime();
}

}   // namespace game
